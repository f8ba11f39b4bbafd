import { Animated, type GestureResponderEvent, PanResponder } from "react-native";
import { nativeDriver } from "@/platform/device";
import { TAP_SLOP_PX } from "@/ui/touch/tap.rules";
import { appLeft } from "../../appWidth";
import { dragPosition, settlePage } from "../../touch/pager.rules";
import { type Fingers, fingersOf } from "../fingers.rules";
import { AT_REST, atRest, drawnAt, follow, type Place, pulledToClose, type Size, within } from "./lightbox.rules";

type Viewer = {
  index: number;
  count: number;
  page: Size;
  /** The size of the current photo without zoom. */
  picture: Size;
  onPage: (index: number) => void;
  onClose: () => void;
};

const SPRING = { damping: 26, stiffness: 240, overshootClamping: true, useNativeDriver: nativeDriver };
const CLICK_AFTER_DRAG_MS = 300;

const createPhoto = () => ({ x: new Animated.Value(0), y: new Animated.Value(0), zoom: new Animated.Value(1) });

function fingersOnPage(event: GestureResponderEvent) {
  const fingers = fingersOf(event);
  return { ...fingers, x: fingers.x - appLeft() };
}

/** The gestures and animation of a lightbox: swiping between pages, and moving or zooming the current photo. */
export function createViewer(initial: Viewer) {
  let viewer = initial;
  const position = new Animated.Value(initial.index);
  // Neighbouring photos have separate values, so that one can zoom out while the next one slides in.
  const photos = [createPhoto(), createPhoto()] as const;
  const photoOf = (index: number) => photos[index % 2 === 0 ? 0 : 1];

  let place = AT_REST;
  let down: Fingers | undefined;
  let start: { fingers: Fingers; place: Place; position: number; sideways: boolean } | undefined;
  let last = { pull: 0, position: initial.index, paged: false };
  let draggedAt = Number.NEGATIVE_INFINITY;

  function settle(index: number, to: Place) {
    const photo = photoOf(index);
    Animated.spring(photo.x, { ...SPRING, toValue: to.x }).start();
    Animated.spring(photo.y, { ...SPRING, toValue: to.y }).start();
    Animated.spring(photo.zoom, { ...SPRING, toValue: to.zoom }).start();
  }

  function grab(event: GestureResponderEvent) {
    const fingers = fingersOnPage(event);
    const from = down?.count === fingers.count ? down : fingers;
    const sideways = Math.abs(fingers.x - from.x) > Math.abs(fingers.y - from.y);
    // The touch may interrupt an animation between two pages.
    position.stopAnimation((value) => {
      last = { pull: 0, position: value, paged: false };
      start = { fingers: from, place, position: value, sideways };
    });
  }

  function move(event: GestureResponderEvent) {
    const fingers = fingersOnPage(event);
    if (!start || !fingers.count) return;
    // Restarts the gesture when the number of fingers changes, so that the photo doesn't jump.
    if (fingers.count !== start.fingers.count) {
      start = { ...start, fingers, place: { ...place, y: place.y + last.pull }, position: last.position };
      return;
    }

    const wanted = follow(start.place, start.fingers, fingers, viewer.page);
    if (atRest(wanted.zoom) && fingers.count === 1) wanted[start.sideways ? "y" : "x"] = 0;
    place = within(wanted, viewer.picture, viewer.page);
    const beyond = fingers.count === 1 ? wanted.x - place.x : 0;
    last = {
      pull: wanted.y - place.y,
      position: dragPosition(start.position, beyond, viewer.page.width, viewer.count),
      paged: beyond !== 0,
    };

    const drawn = drawnAt(wanted, place);
    const photo = photoOf(viewer.index);
    photo.x.setValue(drawn.x);
    photo.y.setValue(drawn.y);
    photo.zoom.setValue(drawn.zoom);
    position.setValue(last.position);
  }

  function release(speed: number) {
    start = undefined;
    draggedAt = Date.now();
    if (pulledToClose(-last.pull, place.zoom)) return viewer.onClose();

    const { index, count } = viewer;
    const next = settlePage(last.position, last.paged ? speed : 0, index, count);
    if (next !== index || atRest(place.zoom)) place = AT_REST;
    settle(index, place);
    last = { pull: 0, position: next, paged: false };
    Animated.spring(position, { ...SPRING, toValue: next, velocity: (-1000 * speed) / viewer.page.width }).start();
    if (next !== index) viewer.onPage(next);
  }

  const { panHandlers } = PanResponder.create({
    onStartShouldSetPanResponderCapture: (event) => {
      down = fingersOnPage(event);
      return down.count > 1;
    },
    onMoveShouldSetPanResponderCapture: (event) => {
      const fingers = fingersOnPage(event);
      return fingers.count > 1 || (down && Math.hypot(fingers.x - down.x, fingers.y - down.y) > TAP_SLOP_PX) === true;
    },
    onPanResponderGrant: grab,
    onPanResponderMove: move,
    onPanResponderRelease: (_event, { vx }) => release(vx),
    onPanResponderTerminate: () => release(0),
    onPanResponderTerminationRequest: () => false,
  });

  return {
    position,
    photoOf,
    panHandlers,
    /** Browsers send a click after a drag, which must be ignored. */
    justDragged: () => Date.now() - draggedAt < CLICK_AFTER_DRAG_MS,
    update(now: Viewer) {
      const moved = now.index !== viewer.index && now.index !== last.position;
      viewer = now;
      if (!moved) return;
      last.position = now.index; // the current photo was the last one and has been removed
      position.setValue(now.index);
    },
  };
}
