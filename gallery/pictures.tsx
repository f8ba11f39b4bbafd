import { type ReactNode, useState } from "react";
import { StyleSheet, View } from "react-native";
import { settings } from "@/settings";
import { Badge } from "@/ui/kit/Badge";
import { GhostButton } from "@/ui/kit/GhostButton";
import { space } from "@/ui/kit/metrics";
import { SectionTitle } from "@/ui/kit/SectionTitle";
import { Thumb } from "@/ui/kit/Thumb";
import { FramingEditor } from "@/ui/photos/framingEditor/FramingEditor";
import { PhotoTiles } from "@/ui/photos/PhotoTiles";
import { StockPhotoFill } from "@/ui/photos/StockPhoto";
import { Avatar } from "@/ui/pictures/Avatar";
import { FramedImage } from "@/ui/pictures/FramedImage";
import { DEFAULT_FRAMING, type FramingSlot } from "@/ui/pictures/framing.rules";
import { InitialsAvatar } from "@/ui/pictures/InitialsAvatar";
import { Lightbox } from "@/ui/pictures/lightbox/Lightbox";
import { ProgressiveImage } from "@/ui/pictures/ProgressiveImage";

const picture = (name: string) => `${settings.servicesUrl}/services/pictures/${name}`;
const face = picture("member-02.png");
const cars = ["moss-front.jpg", "frost-front.jpg", "meet-dusk.jpg"].map(picture);
const [moss = "", frost = "", meet = ""] = cars;
const STOCK = {
  stock: true,
  url: picture("copper-front.jpg"),
  author: "Ines Duarte",
  license: "CC BY-SA 4.0",
  filePageUrl: "https://commons.wikimedia.org",
} as const;
const nothing = () => {};

function Row({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View>
      <SectionTitle>{title}</SectionTitle>
      <View style={styles.row}>{children}</View>
    </View>
  );
}

export default function Pictures() {
  const [photo, setPhoto] = useState<number>();
  const [slot, setSlot] = useState<FramingSlot>();
  const [framing, setFraming] = useState({ x: 50, y: 20, zoom: 1.6 });
  return (
    <>
      <Row title="Avatars">
        <Avatar uri={face} size={20} online />
        <Avatar uri={face} online />
        <Avatar uri={face} size={56} online={false} />
        <Avatar uri={face} size={56} framing={framing} />
        <Avatar size={44} />
        <Avatar size={44} initials="@night_owl" />
        <InitialsAvatar name="Road Runner" size={44} />
      </Row>
      <Row title="Pictures">
        <ProgressiveImage uri={moss} style={styles.picture} />
        <ProgressiveImage style={styles.picture} />
        <FramedImage uri={meet} framing={{ x: 0, y: 60, zoom: 2 }} style={styles.picture}>
          <Badge label="Framed" style={styles.onPicture} />
        </FramedImage>
      </Row>
      <Row title="In a row">
        <Thumb uri={moss} icon="construct-outline" />
        <Thumb uri={null} icon="construct-outline" />
        <Thumb uri={frost} icon="car-sport-outline" wide />
        <Thumb uri={null} icon="car-sport-outline" wide />
        <Thumb uri={meet} icon="calendar-outline" size={84} />
      </Row>
      <Row title="Stock photo">
        <View style={[styles.picture, styles.stock]}>
          <StockPhotoFill photo={STOCK} variant="card" />
        </View>
      </Row>
      <Row title="Photos on their way">
        <PhotoTiles
          photos={[
            { uri: frost, status: "done", progress: 1, url: frost },
            { uri: moss, status: "uploading", progress: 0.4 },
            { uri: meet, status: "failed", progress: 0.7 },
          ]}
          onAdd={nothing}
          onRemove={nothing}
          onRetry={nothing}
        />
      </Row>
      <Row title="Over the whole screen">
        <GhostButton label="Look at photos" onPress={() => setPhoto(0)} />
        <GhostButton label="Frame an avatar" onPress={() => setSlot("avatar")} />
        <GhostButton label="Frame a banner" onPress={() => setSlot("cover")} />
      </Row>

      {photo === undefined ? null : (
        <Lightbox
          images={cars}
          startIndex={photo}
          captions={["Moss, home from the hills"]}
          owner={{ onSetCover: nothing, onShare: nothing, onDelete: nothing }}
          onClose={() => setPhoto(undefined)}
        />
      )}
      <FramingEditor
        visible={slot !== undefined}
        slot={slot ?? "avatar"}
        uri={slot === "cover" ? meet : face}
        initial={slot === "cover" ? DEFAULT_FRAMING : framing}
        onCancel={() => setSlot(undefined)}
        onDone={(chosen) => {
          if (slot === "avatar") setFraming(chosen);
          setSlot(undefined);
        }}
      />
    </>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: space.m, paddingHorizontal: space.l },
  picture: { width: 104, height: 78, borderRadius: 12 },
  onPicture: { margin: space.s },
  stock: { width: 220, height: 140, overflow: "hidden" },
});
