// What the tournament's panels and rows do when they are tapped.
#include "../../engine/ui_frames.h"
#include "game/ui/hub/tournament/achieve_item.h"
#include "game/ui/hub/tournament/detail_panel_item.h"

namespace {

using namespace Proj_Pvlo::UI;

class TournamentTest : public UiTest {};

// The item is bound to a node that is already in the canvas, and its handler receives the item
// itself, so one handler can serve several marks.
TEST_F(TournamentTest, AnEarnedMarkTellsWhichOneWasTapped) {
  auto* canvas = Make(R"(<Canvas><Node name="a" scope="true" box="0 0 100 100"><Image sprite="white"/>
      <Image part="imgIcon" touch="false"/><Text part="textAchieveName" touch="false"/></Node></Canvas>)");
  AchieveItem item;
  item.InstantiateNoNewItem(canvas->Child("a"));
  Frame();
  Tap(50, 50);  // nobody listens
  std::vector<AchieveItem*> tapped;
  item.onClick = [&](AchieveItem& one) { tapped.push_back(&one); };
  Tap(50, 50);
  EXPECT_EQ(tapped, std::vector{&item});
  // The node stays in the canvas after Dispose, so the last tap still lands on it but must no
  // longer reach the handler.
  item.Dispose();
  Tap(50, 50);
  EXPECT_EQ(tapped.size(), 1u);
}

TEST_F(TournamentTest, ADetailPanelExplainsAndClosesByItsCross) {
  auto* canvas = Make(R"(<Canvas><Node name="panel" scope="true" box="0 0 400 400"><Image sprite="white"/>
      <Text part="Title" touch="false"/><Text part="Content" touch="false"/>
      <Image part="btnClose" box="300 0 100 100" sprite="white"/></Node></Canvas>)");
  engine::SceneObject* const object = canvas->Child("panel");
  DetailPanelItem panel;
  panel.InstantiateNoNewItem(object);
  int taps = 0;
  panel.onClick = [&](DetailPanelItem&) { ++taps; };
  // The type picks the language keys of both texts, here those with ChallengeDetail in the middle.
  panel.SetData(DetailType::ChallengeDetail);
  EXPECT_EQ(panel.Get<engine::Text>("Title")->Key(), "TopTourWindow.ChallengeDetail.title");
  EXPECT_EQ(panel.Get<engine::Text>("Content")->Key(), "TopTourWindow.ChallengeDetail.content");
  Frame();
  Tap(100, 200);
  EXPECT_EQ(taps, 1);
  EXPECT_TRUE(object->ActiveSelf());
  // The cross covers 300 to 400 across and 0 to 100 down. It lies inside the panel, so this tap
  // must close the panel without also counting as a tap on it.
  Tap(350, 50);
  EXPECT_EQ(taps, 1);
  EXPECT_FALSE(object->ActiveSelf());
}

}  // namespace
