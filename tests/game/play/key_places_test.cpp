/*
 * Checks how a row of key fields turns into numbered places, with the 0 fields as keys of their
 * own or left out.
 */
#include "game/play/level/scene/key_places.h"

#include <gmock/gmock.h>

#include "game/config/tables/music_tables.h"

using namespace Proj_Pvlo;
using testing::ElementsAre;
using testing::FieldsAre;

TEST(KeyPlaces, BlackKeysStandBetweenWhiteOnesAndOtherFieldsLeaveGapsOut) {
  KeyArrangeConfig row;
  row.keyArranges = "1;0;2;0;3;0";
  EXPECT_THAT(Level::PlaceKeys(row, 2, true),
              ElementsAre(FieldsAre(1, true, -2), FieldsAre(2, false, -1), FieldsAre(3, true, 0),
                          FieldsAre(4, false, 1), FieldsAre(5, true, 2), FieldsAre(6, false, 3)));
  // The keys that stay keep their numbers and places, so nothing closes up.
  EXPECT_THAT(Level::PlaceKeys(row, 2, false),
              ElementsAre(FieldsAre(1, true, -2), FieldsAre(3, true, 0), FieldsAre(5, true, 2)));
}
