#pragma once

#include "server/rules/game.h"

// The rules of levels and posts that several services share.

namespace tarvex::server {

/// What fills the bar of the lord's experience, also at the highest level.
int LordExpBar(const Game& game);
/// What the lord's next level takes; 0 at the highest.
int LordExpNeeded(const Game& game);
/// Levels the lord up as far as that goes by itself.
void AddLordExp(Game& game, int exp);
void RaiseLordLevel(Game& game);
/// By how many levels the lord is behind the realm, and the extra experience, in percent, that helps to catch up.
wire::LevelWealView CatchUpBonus(const Game& game);
/// Renews the daily allowances, if the date has changed.
void BeginDay(Game& game);

Hero& Recruit(Game& game, int id);
int HeroExpNeeded(const Game& game, const Hero& hero);
/// To which the lord's own level lets the heroes rise.
int HighestHeroLevel(const Game& game);
void AddHeroExp(Game& game, Hero& hero, int exp);
/// Takes the hero out of any formation and any attendant's post.
void Relieve(Player& player, int hero);
/// Takes the piece from whoever wears it.
void TakeOff(Player& player, const std::string& pieceId);
/// The piece replaces what the hero has in its slot.
void Wear(Game& game, Hero& hero, const std::string& pieceId);

/// One of a hero's skills, other than the normal attack. Its level is 0 until the hero is old enough for it.
struct Skill {
    int id;
    int place;  ///< From 1: chooses the columns of the table of costs.
    int level;
};
std::vector<Skill> SkillsOf(const Game& game, const Hero& hero);

/// The ids of the relations that a hero has, less those that wait for a break level.
std::vector<int> RelationsOf(const Game& game, const Hero& hero);
/// The row of a relation's level, from 1; null past the last.
const Row* RelationRow(const Game& game, int relation, int level);

}  // namespace tarvex::server
