import { act, render, screen } from "@testing-library/react-native";
import { Modal } from "@tests/Modal";
import { Phone } from "@tests/Phone";
import { afterModalLeaves, MODAL_SETTLE_MS } from "./afterModalLeaves";
import { ModalWindow } from "./ModalWindow";
import { Sheet } from "./Sheet";

jest.mock("@/platform/device", () => ({ ...jest.requireActual("@/platform/device"), isIos: false, isWeb: true }));
jest.useFakeTimers();

test("in a browser the next window waits until the previous one has faded out, which keeps the focus until then", async () => {
  jest.spyOn(Modal.prototype, "componentDidUpdate").mockImplementation(() => {});
  const next = jest.fn();
  const { rerender } = render(<ModalWindow visible>{null}</ModalWindow>);
  rerender(<ModalWindow visible={false}>{null}</ModalWindow>);
  afterModalLeaves().then(next);
  await act(() => jest.advanceTimersByTimeAsync(MODAL_SETTLE_MS + 100));
  expect(next).not.toHaveBeenCalled();

  await act(async () => screen.UNSAFE_getByType(Modal).props.onDismiss());
  expect(next).toHaveBeenCalled();
});

test("in a browser what a sheet leads to also waits until the sheet's window has faded out", async () => {
  jest.spyOn(Modal.prototype, "componentDidUpdate").mockImplementation(() => {});
  const onClosed = jest.fn();
  const { rerender } = render(<Sheet open onClose={() => {}} onClosed={onClosed} />, { wrapper: Phone });
  rerender(<Sheet open={false} onClose={() => {}} onClosed={onClosed} />);
  await act(() => jest.advanceTimersByTimeAsync(1000));
  expect(onClosed).not.toHaveBeenCalled();

  await act(async () => screen.UNSAFE_getByType(Modal).props.onDismiss());
  expect(onClosed).toHaveBeenCalledTimes(1);
});
