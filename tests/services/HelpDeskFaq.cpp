/*
 * Holds the help desk's questions and answers as one JSON text and parses it into topics, whose
 * questions have articles made of typed blocks. The ids tie it together: a link inside an article
 * can name another question's id, and HelpDeskService compares the ids with the faqId of a new
 * ticket to find its subject. The emoji under "images" only stand in for pictures; HelpDeskService
 * draws them and puts addresses in their place.
 */
#include "services/HelpDeskFaq.h"

namespace ZandorraSDK {

// Types: 0 words, 1 title, 2 pictures, 3 list.
static constexpr const char* faq = R"([
  {"title": "🎲 Dice and money", "questions": [
    {"id": "dice", "title": "How do I get more dice?", "keywords": "roll throw empty wait free", "article": [
      {"type": 0, "text": "Your dice come back by themselves, also while you sleep. The counter beside ROLL tells when the next ones are there."},
      {"type": 2, "images": ["🎲⏰🎲"]},
      {"type": 0, "text": "Those who can't wait find some here:"},
      {"type": 3, "listType": 0, "list": ["finished districts and levels", "GIFTS in the menu, every day", "sets of cards. <a href=\"cards\">What are cards?</a>"]}]},
    {"id": "bet", "title": "What does the bet do?", "keywords": "dice multiplier x2 x5", "article": [
      {"type": 0, "text": "With a bet of ×5 one roll costs <u>five dice</u>, and you win five times as much: money, shields and points."},
      {"type": 0, "text": "Bets grow with your dice. See also: <a href=\"dice\">How do I get more dice?</a>"}]},
    {"id": "money", "title": "Who takes my money?", "keywords": "stolen lost heist robbery attack tax law police fine", "article": [
      {"type": 0, "text": "Other players do, when they stop at HEIST. So do TAX, some laws and the police. Money that you have built with is safe."},
      {"type": 2, "images": ["💰🏃💨"]}]}]},
  {"title": "🏗️ Your town", "questions": [
    {"id": "build", "title": "How do I build?", "keywords": "city upgrade house district", "article": [
      {"type": 1, "text": "Building"},
      {"type": 3, "listType": 1, "list": ["Roll the dice and win money.", "Tap BUILD.", "Choose what you like. Green prices can be paid now."]},
      {"type": 2, "images": ["🎲💵", "🔨🏠", "🏰🎉"]}]},
    {"id": "attack", "title": "My house is damaged. What now?", "keywords": "attack shield repair broken", "article": [
      {"type": 0, "text": "Somebody has attacked your town. Repair it for a little money, and collect shields on the board: each stops one attack."},
      {"type": 2, "images": ["🧨🛡️🏠"]}]},
    {"id": "district", "title": "What comes after the last building?", "keywords": "city next map", "article": [
      {"type": 0, "text": "A new district, a prize, and more to build. The map shows your whole way."}]}]},
  {"title": "🃏 Cards and events", "questions": [
    {"id": "cards", "title": "What are cards for?", "keywords": "dice album set pack collection", "article": [
      {"type": 0, "text": "They fill your album. Each full set pays dice, and the whole album even more."},
      {"type": 2, "images": ["🃏📔🎁"]},
      {"type": 0, "text": "Cards you get twice become card stars, and these open safes."}]},
    {"id": "tasks", "title": "Where do I find my tasks?", "keywords": "mission daily week", "article": [
      {"type": 0, "text": "Behind TASKS, below the board. New ones come every day."}]},
    {"id": "wheel", "title": "When does the lucky wheel turn?", "keywords": "fortune spin fair", "article": [
      {"type": 0, "text": "When three shops of a colour are full of stars. Stop at one of them, and you have a spin."}]}]},
  {"title": "⚙️ Account and purchases", "questions": [
    {"id": "account", "title": "How do I keep my game?", "keywords": "save device lost phone login", "article": [
      {"type": 0, "text": "Open the settings and choose MY ACCOUNT. With your e-mail you can go on playing on any device."}]},
    {"id": "purchase", "title": "I paid, but nothing came", "keywords": "buy shop money refund missing", "article": [
      {"type": 0, "text": "Close the game and start it again. Nearly always your purchase is there then."},
      {"type": 0, "text": "If it isn't, write to us, and we will find it."}]},
    {"id": "privacy", "title": "What do you know about me?", "keywords": "data delete privacy", "article": [
      {"type": 0, "text": "Little, and all of it stands <a href=\"content://pages/privacypolicy\">here</a>. In your account you can delete everything."}]}]}
])";

// Changing the text needs some care. An id that changes has to change in the links to it too, such
// as "cards" in the article about dice. In the raw string a backslash reaches the JSON parser as
// it stands, so quotes inside a text are written with one. A closing parenthesis right before a
// quote would end the C++ string there, so no text may end with one.
List<Topic> ReadHelpDeskFaq()
{
    // Parses anew at each call, so HelpDeskService can swap the emoji for addresses in its own
    // list.
    return FromJson<List<Topic>>(faq);
}

}
