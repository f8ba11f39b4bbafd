import { fireEvent, render, screen } from "@testing-library/react-native";
import { Phone } from "@tests/Phone";
import { DragReorderList } from "./DragReorderList";

test("a row lands where the finger was lifted, also when its moves share one time or another finger moves", async () => {
  const onMove = jest.fn();
  render(
    <DragReorderList
      data={["a", "b", "c"]}
      keyOf={(name) => name}
      renderRow={(_name, _at, grip) => grip}
      onMove={onMove}
    />,
    { wrapper: Phone },
  );
  const touch = (event: string, pageY: number, timestamp: number, identifier = 0) => {
    const record = { touchActive: true, currentPageX: 0, currentPageY: pageY, currentTimeStamp: timestamp };
    const touchHistory = {
      touchBank: [{ ...record, previousPageX: 0, previousPageY: pageY }],
      numberActiveTouches: 1,
      indexOfSingleActiveTouch: 0,
      mostRecentTimeStamp: timestamp,
    };
    const changed = { identifier, pageX: 0, pageY, timestamp };
    fireEvent(screen.getByTestId("drag-handle-0"), event, {
      nativeEvent: { ...changed, changedTouches: [changed], touches: [changed] },
      touchHistory,
    });
  };
  touch("responderGrant", 100, 1);
  touch("responderMove", 120, 2);
  touch("responderMove", 300, 3, 1);
  touch("responderMove", 150, 3);
  touch("responderRelease", 150, 4);
  expect(onMove.mock.calls).toEqual([[0, 1]]);
});
