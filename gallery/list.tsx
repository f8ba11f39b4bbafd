import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { Row } from "@/ui/kit/Row";
import { List } from "@/ui/load/List";
import { StateMessage } from "@/ui/state/StateMessage";

const FIRST = Array.from({ length: 20 }, (_, n) => ({ id: `${n + 1}`, title: `Lap ${n + 1}` }));

/** Pull it down: a new lap comes on top. */
export default function Lists() {
  const [laps, setLaps] = useState(FIRST);
  const [refreshing, setRefreshing] = useState(false);

  async function refresh() {
    setRefreshing(true);
    await new Promise((resolve) => setTimeout(resolve, 800));
    setLaps((old) => [{ id: `${old.length + 1}`, title: `Lap ${old.length + 1}` }, ...old]);
    setRefreshing(false);
  }

  const load = { data: laps, failed: undefined, loading: false, refreshing, reload: refresh, refresh };
  return (
    <View style={styles.window}>
      <List
        load={load}
        data={load.data}
        renderRow={(lap) => <Row title={lap.title} onPress={() => {}} />}
        empty={<StateMessage title="No laps yet" />}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  window: { height: 560 },
});
