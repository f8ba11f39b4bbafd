import { useEffect, useRef, useState } from "react";
import { StyleSheet, View } from "react-native";
import { BasemapLight, MapArea, MapDots, MapLine, MapMarker, MapView } from "@/platform/map";
import type { Light, LngLat, MapHandle } from "@/platform/mapProps";
import { Badge } from "@/ui/kit/Badge";
import { Chip } from "@/ui/kit/Chip";
import { radius, space } from "@/ui/kit/metrics";
import { QrCode } from "@/ui/kit/QrCode";
import { SectionTitle } from "@/ui/kit/SectionTitle";
import { Words } from "@/ui/kit/Words";
import { snapToRoads } from "@/ui/places/mapClient";
import { STYLE_DARK, STYLE_STANDARD, STYLE_STREETS } from "@/ui/places/mapStyles.rules";
import { initMapbox } from "@/ui/places/mapView";
import { C, scheme } from "@/ui/theme";

initMapbox();

const CENTRE: LngLat = [-79.3832, 43.6532];
const START = { centre: CENTRE, zoom: 12.8 };
const STOPS: LngLat[] = [
  [-79.396, 43.6475],
  [-79.3725, 43.66],
];
const RING = Array.from({ length: 49 }, (_, n): LngLat => {
  const angle = ((n % 48) / 24) * Math.PI;
  return [CENTRE[0] + 0.25 * Math.cos(angle), CENTRE[1] + 0.18 * Math.sin(angle)];
});

export default function Maps() {
  const map = useRef<MapHandle>(null);
  const [stops, setStops] = useState(STOPS);
  const [light, setLight] = useState<Light>("day");
  const [line, setLine] = useState(STOPS);
  useEffect(() => {
    let current = true;
    snapToRoads(stops.map(([lng, lat]) => ({ lng, lat }))).then(
      (route) => current && setLine(route?.coordinates ?? stops),
    );
    return () => {
      current = false;
    };
  }, [stops]);
  return (
    <>
      <View>
        <SectionTitle>A route</SectionTitle>
        <View style={styles.column}>
          <MapView
            ref={map}
            styleUrl={STYLE_STANDARD}
            start={START}
            me={{ at: CENTRE, pulse: "#4da6ff" }}
            onLongPress={(at) => setStops([...stops, at])}
            style={[styles.map, styles.tall]}
          >
            <BasemapLight light={light} />
            <MapLine id="route" points={line} colour={C.orange} width={6} border={{ colour: "#7c2d12", width: 2 }} />
            {stops.map((stop, n) => (
              <MapMarker
                key={String(stop)}
                id={`stop-${n}`}
                at={stop}
                onDragEnd={(to) => setStops(stops.map((old) => (old === stop ? to : old)))}
              >
                <Badge label={`Stop ${n + 1}`} bg={C.page} fg={C.orange} />
              </MapMarker>
            ))}
          </MapView>
          <Words kind="quiet">Long-press to add a stop, drag to move one.</Words>
          <View style={styles.row}>
            <Chip label="Day" active={light === "day"} onPress={() => setLight("day")} />
            <Chip label="Night" active={light === "night"} onPress={() => setLight("night")} />
            <Chip label="Recentre" active={false} onPress={() => map.current?.look(START, 600)} />
          </View>
        </View>
      </View>
      <View>
        <SectionTitle>A still map with an area</SectionTitle>
        <View style={styles.column}>
          <MapView
            still
            styleUrl={scheme === "light" ? STYLE_STREETS : STYLE_DARK}
            start={{ centre: CENTRE, zoom: 7.8 }}
            style={styles.map}
          >
            <MapArea id="radius" ring={RING} colour={C.orange} opacity={0.16} />
            <MapLine id="radius-edge" points={RING} colour={C.orange} width={2.5} dashes={[2, 1.5]} />
            <MapDots
              id="centre"
              dots={[{ at: CENTRE, colour: C.orange, label: "1" }]}
              radius={11}
              outline={{ colour: "#ffffff", width: 2.5 }}
              text={{ colour: "#ffffff", size: 12 }}
            />
          </MapView>
        </View>
      </View>
      <View>
        <SectionTitle>A QR code</SectionTitle>
        <View style={styles.column}>
          <QrCode value="https://zentrova.example" size={160} />
        </View>
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  column: { gap: space.m, paddingHorizontal: space.l },
  row: { flexDirection: "row", gap: space.s },
  map: { height: 200, borderRadius: radius.control, overflow: "hidden" },
  tall: { height: 340 },
});
