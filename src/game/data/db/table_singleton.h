#pragma once

#include "core/util/singleton.h"
#include "game/data/db/rows.h"

namespace tarvex::data {

struct PairsKey {
    int firstKey = 0;
    int secondKey = 0;

    bool operator==(const PairsKey&) const = default;

    struct Hash {
        size_t operator()(const PairsKey& key) const {
            return static_cast<size_t>(key.firstKey) * 65599 + static_cast<size_t>(key.secondKey);
        }
    };
};

/// Logs that two rows of a table share an id.
void LogRepeatedId(int id);

/// The base of a row class whose table is read once, on first use, and kept across logins. One extra object of the
/// class, `Instance`, answers for the table; the class's `InitInstance` fills those collections that it needs.
template <class T>
class TableSingleton : public Object {
public:
    static T& Instance() {
        // It is in its place before it loads, so loading may ask for it.
        if (!Singleton<T>::Peek()) Singleton<T>::Get().InitInstance();
        return Singleton<T>::Get();
    }

    Ref<T> GetData(int id) const { return Table().dataDic.Get(id); }
    Ref<T> GetData(PairsKey key) const { return Table().pairsKeyDataDic.Get(key); }
    const Rows<T>& GetDataList() const { return Table().dataList; }
    const RowMap<int, T>& GetDataDic() const { return Table().dataDic; }
    const HashMap<int, Rows<T>>& GetDataListDic() const { return Table().dataListDic; }

protected:
    struct Collections {
        Rows<T> dataList;
        RowMap<int, T> dataDic;
        HashMap<PairsKey, Ref<T>, PairsKey::Hash> pairsKeyDataDic;
        HashMap<int, Rows<T>> dataListDic;
    };

    static Collections& Table() { return Singleton<Collections>::Get(); }

    /// Keeps the rows, and indexes them. Of two with one id the later wins.
    static void Keep(Rows<T> rows, int T::* id) {
        Collections& table = Table() = {};
        for (const Ref<T>& row : rows) {
            if (table.dataDic.ContainsKey((*row).*id)) LogRepeatedId((*row).*id);
            table.dataDic.Put((*row).*id, row);
        }
        table.dataList = std::move(rows);
    }
};

}  // namespace tarvex::data
