#pragma once

#include <string>
#include <vector>

#include "core/reflection/object.h"

namespace tarvex::data {

/// A skill of the player's own, which a formation takes into battle: a row of the table "masterskill".
class MasterSkillConfig final : public Object {
public:
    static void Describe();

    /// The skill template that carries it in battle.
    int TemplateID() const { return ID + kTemplateOffset; }
    /// The buff templates that it brings.
    std::vector<int> BuffIDList() const;

    int ID = 0;
    std::string Name;
    std::string Icon;
    int Star = 0;  ///< Campaign stars that unlock it.
    std::string Desc1;
    std::string Desc2;
    int ReqEng = 0;
    int StartCD = 0;
    int Colddown = 0;  ///< In milliseconds.
    std::string Sound;
    // Every query gives new rows, whose readers set these.
    bool Open = false;
    int Pos = 0;

private:
    static constexpr int kTemplateOffset = 100;
};

}  // namespace tarvex::data
