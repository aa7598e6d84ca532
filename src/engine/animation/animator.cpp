/*
 * Reads clips of keyed values from a template and plays one at a time on an object and its
 * children. Play picks a clip, looks up the target of each track and applies time zero; OnFrame
 * then moves the time on and applies it again until the clip ends or loops. Apply asks At for the
 * value of a track at that time, and Set writes it to the object. Clips are shared between copies,
 * while targets, first places and time belong to each animator alone.
 */
#include "engine/animation/animator.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/assets/template.h"
#include "engine/base/log.h"
#include "engine/render/drawable.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"

namespace engine {
namespace {

constexpr std::pair<std::string_view, Animator::Value> kValues[] = {
    {"alpha", Animator::Value::Alpha},   {"scale", Animator::Value::Scale},
    {"scaleX", Animator::Value::ScaleX}, {"scaleY", Animator::Value::ScaleY},
    {"turn", Animator::Value::Turn},     {"x", Animator::Value::X},
    {"y", Animator::Value::Y},           {"z", Animator::Value::Z},
    {"fill", Animator::Value::Fill},     {"active", Animator::Value::Active},
    {"color", Animator::Value::Color}};

constexpr std::pair<std::string_view, Ease> kEases[] = {
    {"Linear", Ease::Linear},       {"InQuad", Ease::InQuad},   {"OutQuad", Ease::OutQuad},
    {"InOutQuad", Ease::InOutQuad}, {"InCubic", Ease::InCubic}, {"OutCubic", Ease::OutCubic},
    {"OutBack", Ease::OutBack},     {"InBack", Ease::InBack}};

template <class T, size_t N>
bool Named(const std::pair<std::string_view, T> (&names)[N], std::string_view name, T& found) {
  // The comma stores the value and then returns true. Without a match found keeps what it had.
  for (const auto& [known, value] : names)
    if (known == name) return found = value, true;
  return false;
}

bool ReadTrack(const Attributes& attributes, Animator::Track& track) {
  // The target is read before anything can fail, because LoadInner names it in its message.
  track.target = attributes.Text("target");
  if (!Named(kValues, attributes.Text("value"), track.value)) return false;
  // A missing ease leaves the track linear, but an unknown one rejects it.
  if (attributes.Has("ease") && !Named(kEases, attributes.Text("ease"), track.ease)) return false;
  const auto words = attributes.Words("keys");
  // The keys come in pairs: "0 0.4  1 1  2 0.4" gives the times 0, 1, 2 and the values 0.4, 1,
  // 0.4. The helper Attributes lets numbers and colours be read in the same way as elsewhere in a
  // template.
  for (size_t i = 0; i + 1 < words.size(); i += 2) {
    const Attributes key({{"time", words[i]}, {"value", words[i + 1]}});
    track.times.push_back(key.Number("time"));
    if (track.value == Animator::Value::Color) {
      const Color color = key.Colour("value");
      track.values.push_back({color.r, color.g, color.b, color.a});
    } else {
      track.values.emplace_back(key.Number("value"));
    }
  }
  // At relies on this: there is at least one key, none lacks its value, and the times never go
  // back. Equal times are allowed and make a jump.
  return !words.empty() && words.size() % 2 == 0 && std::is_sorted(track.times.begin(), track.times.end());
}

Vec4 At(const Animator::Track& track, float time) {
  // Finds the first key later than the time. With keys 0.4 at 0 and 1 at 1, the time 0.5 gives i =
  // 1 and a share of 0.5, so a linear track yields 0.7. Before the first key and after the last
  // the nearest value holds. The divisor can't be zero, since one key is later than the time and
  // the other isn't.
  const auto next = std::upper_bound(track.times.begin(), track.times.end(), time);
  const size_t i = next - track.times.begin();
  if (i == 0) return track.values.front();
  if (i == track.times.size() || track.value == Animator::Value::Active) return track.values[i - 1];
  const float share = (time - track.times[i - 1]) / (track.times[i] - track.times[i - 1]);
  return track.values[i - 1] + (track.values[i] - track.values[i - 1]) * Eased(track.ease, share);
}

// On a canvas from the anchors, so that the window may change its size meanwhile.
Vec3 PlaceOf(const SceneObject* object) {
  const Vec3 position = object->LocalPosition();
  return object->Rect() ? Vec3(object->Rect()->AnchoredPosition(), position.z) : position;
}

void MoveTo(SceneObject* object, Vec3 place) {
  if (!object->Rect()) return object->SetLocalPosition(place);
  object->Rect()->SetAnchoredPosition(place);
  // Read again after the anchored position is set, so that the new x and y are kept and only z is
  // replaced.
  if (const Vec3 now = object->LocalPosition(); now.z != place.z)
    object->SetLocalPosition({now.x, now.y, place.z});
}

// The first of these that the object has takes the alpha. If it has none it is given a group,
// which later calls then find.
void SetAlpha(SceneObject* object, float alpha) {
  if (auto* group = object->Get<CanvasGroup>())
    group->alpha = alpha;
  else if (auto* graphic = object->Get<Graphic>())
    graphic->SetAlpha(alpha);
  else if (auto* drawable = object->Get<Drawable>())
    drawable->paint.tint.a = alpha;
  else
    object->Add<CanvasGroup>()->alpha = alpha;
}

void SetColor(SceneObject* object, Color color) {
  if (auto* graphic = object->Get<Graphic>())
    graphic->SetColor(color);
  else if (auto* drawable = object->Get<Drawable>())
    drawable->paint.tint = color;
}

}  // namespace

void Animator::LoadInner(const TemplateNode& element) {
  Clip clip;
  clip.name = element.attributes.Text("name");
  clip.seconds = element.attributes.Number("seconds", 1);
  clip.loop = element.attributes.Flag("loop");
  for (const TemplateNode& inner : element.children) {
    Track track;
    // A track that can't be read costs only itself; the clip is still added with the others.
    if (ReadTrack(inner.attributes, track))
      clip.tracks.push_back(std::move(track));
    else
      Log::Write(LogKind::Error, "Animation \"" + clip.name + "\" of \"" + Object()->Name() +
                                     "\": the track of \"" + track.target +
                                     "\" can't be read and is left out");
  }
  AddClip(std::move(clip));
}

void Animator::AddClip(Clip clip) {
  // Copies of an object share their clips; only the one that adds gets its own list.
  auto clips = clips_ ? std::make_shared<std::vector<Clip>>(*clips_) : std::make_shared<std::vector<Clip>>();
  clips->push_back(std::move(clip));
  // playing_ points into the old list, which may be gone once clips_ is replaced. Its index is
  // taken first and stays valid, as the new clip goes to the end.
  const int playing = playing_ ? static_cast<int>(playing_ - clips_->data()) : -1;
  clips_ = std::move(clips);
  playing_ = playing < 0 ? nullptr : &(*clips_)[playing];
}

// Of several clips with one name the first is played. An unknown name leaves the current clip
// running.
bool Animator::Play(std::string_view clip) {
  if (!clips_) return false;
  for (const Clip& one : *clips_) {
    if (one.name != clip) continue;
    playing_ = &one;
    time_ = 0;
    FindTargets();
    Apply(0);
    return true;
  }
  return false;
}

void Animator::FindTargets() {
  targets_.clear();
  for (const Track& track : playing_->tracks) {
    SceneObject* object = track.target.empty() ? Object() : Object()->Child(track.target);
    if (!object) {
      Log::Write(LogKind::Warning, "Animation \"" + playing_->name + "\" of \"" + Object()->Name() +
                                       "\" finds no \"" + track.target + "\"");
    } else if (std::none_of(places_.begin(), places_.end(),
                            [&](const Place& place) { return place.object == object; })) {
      // The place is noted only when an object is first met and is kept from then on. Were it
      // taken at each start, the offsets of x, y and z would add up from one play to the next.
      places_.push_back({object, PlaceOf(object)});
    }
    // A missing target still gets its empty handle, because targets_ and the tracks are matched by
    // index.
    targets_.emplace_back(object);
  }
}

void Animator::OnEnable() {
  // A clip that was interrupted goes on where it stopped. One that had ended has cleared playing_,
  // so the first clip starts again.
  if (!playing_ && clips_ && !clips_->empty()) Play(clips_->front().name);
}

void Animator::OnFrame(float seconds) {
  if (!playing_) return;
  time_ += seconds * speed;
  const Clip& clip = *playing_;
  if (clip.loop && clip.seconds > 0) {
    // Keeps the excess: in a clip of 2 seconds, 2.1 becomes 0.1. A length of zero can't be divided
    // by and takes the branch below, which ends the clip.
    time_ = std::fmod(time_, clip.seconds);
  } else if (time_ >= clip.seconds) {
    // Sets the exact final values even if the frame overshot. It must come before playing_ is
    // cleared, as Apply reads the clip from it.
    Apply(clip.seconds);
    playing_ = nullptr;
    return;
  }
  Apply(time_);
}

void Animator::Apply(float time) {
  // Holds the list, so that clip stays valid even if setting a value leads to AddClip and clips_
  // is replaced.
  const auto clips = clips_;
  const Clip& clip = *playing_;
  for (size_t i = 0; i < clip.tracks.size() && i < targets_.size(); ++i)
    if (SceneObject* object = targets_[i].Get()) Set(object, clip.tracks[i].value, At(clip.tracks[i], time));
}

void Animator::Set(SceneObject* object, Value value, const Vec4& now) {
  const auto place = [&](int axis) {
    // Starts from the present place, so that tracks for x and y on one object don't undo each
    // other. An object first met at x = 100 stands at 120 when the track gives 20.
    Vec3 position = PlaceOf(object);
    for (const Place& rest : places_)
      if (rest.object == object) position[axis] = rest.position[axis] + now.x;
    MoveTo(object, position);
  };
  const auto scale = [&](int axis) {
    Vec3 size = object->LocalScale();
    size[axis] = now.x;
    object->SetLocalScale(size);
  };
  switch (value) {
    case Value::Alpha:
      SetAlpha(object, now.x);
      break;
    case Value::Scale:
      // On a canvas the depth keeps its scale of 1.
      object->SetLocalScale({now.x, now.x, object->Rect() ? 1 : now.x});
      break;
    case Value::ScaleX:
      scale(0);
      break;
    case Value::ScaleY:
      scale(1);
      break;
    case Value::Turn:
      // The track counts clockwise, hence the minus. Turns about the other two axes are set to
      // zero.
      object->SetLocalEuler({0, 0, -now.x});
      break;
    case Value::X:
      place(0);
      break;
    case Value::Y:
      place(1);
      break;
    case Value::Z:
      place(2);
      break;
    case Value::Fill:
      if (auto* image = object->Get<Image>()) image->fill = now.x;
      break;
    case Value::Active:
      object->SetActive(now.x >= 0.5f);
      break;
    case Value::Color:
      SetColor(object, {now.x, now.y, now.z, now.w});
      break;
  }
}

}  // namespace engine
