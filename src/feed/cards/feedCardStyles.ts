import { StyleSheet } from "react-native";
import { radius } from "@/ui/kit/metrics";
import { C } from "@/ui/theme";
import {
  FEED_BODY_LINE_HEIGHT,
  FEED_BODY_LINES,
  FEED_CARD_BORDER,
  FEED_FOOTER_HEIGHT,
  FEED_HEADER_HEIGHT,
  FEED_MEDIA_PAD_BOTTOM,
  FEED_TEXT_BLOCK_HEIGHT,
  FEED_TEXT_PAD_BOTTOM,
  FEED_TEXT_PAD_TOP,
  FEED_TITLE_LINE_HEIGHT,
} from "./cardGeometry.rules";

const BODY_HEIGHT = FEED_BODY_LINES * FEED_BODY_LINE_HEIGHT;
const textInsets = { paddingHorizontal: 14, paddingTop: FEED_TEXT_PAD_TOP, paddingBottom: FEED_TEXT_PAD_BOTTOM };

/** Fades the text out below the "… more" link that covers its end. */
const fade = (side: 1 | -1) => `${6 * side}px 0 4px ${C.card}, ${13 * side}px 0 8px ${C.card}`;

/** The styles of all feed cards. Cards of other features use them too. */
export const feedCardStyles = StyleSheet.create({
  card: {
    overflow: "hidden",
    borderRadius: radius.card,
    borderWidth: FEED_CARD_BORDER,
    borderColor: C.hair,
    backgroundColor: C.card,
  },
  headerSlot: { height: FEED_HEADER_HEIGHT, justifyContent: "center", overflow: "hidden" },
  cardHead: {
    minHeight: FEED_HEADER_HEIGHT,
    flexDirection: "row",
    alignItems: "center",
    gap: 10,
    paddingHorizontal: 14,
  },
  names: { flex: 1, minWidth: 0 },
  nameRow: { minWidth: 0, flexDirection: "row", alignItems: "center", gap: 5 },
  cardUser: { flexShrink: 1, fontSize: 13.5, lineHeight: 18, fontWeight: "700", color: C.fg },
  metaRow: { flexDirection: "row", alignItems: "center", gap: 6 },
  cardMeta: { flexShrink: 1, marginTop: 1, fontSize: 11.5, lineHeight: 15, color: C.fgSubtle },
  pillSlot: { marginLeft: "auto" },
  pill: { flexShrink: 0, paddingHorizontal: 8, paddingVertical: 3, borderRadius: radius.round },
  pillText: { fontSize: 10.5, lineHeight: 14, fontWeight: "800", letterSpacing: 0.4 },

  textSlot: { ...textInsets, height: FEED_TEXT_BLOCK_HEIGHT, overflow: "hidden" },
  textFit: { ...textInsets, overflow: "hidden" },
  cardTitle: {
    minHeight: FEED_TITLE_LINE_HEIGHT,
    fontSize: 15,
    lineHeight: FEED_TITLE_LINE_HEIGHT,
    fontWeight: "700",
    color: C.fg,
  },
  bodySlot: { height: BODY_HEIGHT, overflow: "hidden" },
  bodyFit: { maxHeight: BODY_HEIGHT, overflow: "hidden" },
  bodyFill: { flex: 1 },
  cardBody: { fontSize: 13.5, lineHeight: FEED_BODY_LINE_HEIGHT, color: C.fgMuted },
  moreTag: { position: "absolute", right: 0, bottom: 0, boxShadow: fade(-1) },
  moreTagAtLeft: { position: "absolute", left: 0, bottom: 0, boxShadow: fade(1) },
  moreOnCard: { paddingHorizontal: 2, backgroundColor: C.card },
  more: { fontSize: 13, lineHeight: FEED_BODY_LINE_HEIGHT, fontWeight: "700", color: C.orange },

  media: { width: "100%", paddingBottom: FEED_MEDIA_PAD_BOTTOM },
  overlay: { position: "absolute", top: 0, right: 0, bottom: 0, left: 0 },
  spotOnMedia: { position: "absolute", top: 10, left: 10, maxWidth: "80%", backgroundColor: "rgba(10,22,40,0.88)" },

  footerSlot: {
    height: FEED_FOOTER_HEIGHT,
    justifyContent: "center",
    overflow: "hidden",
    borderTopWidth: 1,
    borderTopColor: C.hair,
  },
  cardFoot: { flexDirection: "row", alignItems: "center", gap: 18, paddingHorizontal: 14 },
  cardAction: { flexDirection: "row", alignItems: "center", gap: 6 },
  cardActionText: { fontSize: 12, lineHeight: 16, fontWeight: "600", color: C.fgSubtle },
});
