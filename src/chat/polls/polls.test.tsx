import { act, fireEvent, render, screen } from "@testing-library/react-native";
import type { ChatPoll } from "../types.rules";
import { PollBubble } from "./PollBubble";
import { draftPoll, nextBallot, optimisticPoll, pollStatusLine } from "./polls.rules";

const MINUTE = 60_000;

const poll: ChatPoll = {
  question: "When?",
  options: [
    { id: "a", text: "Early", votes: 1 },
    { id: "b", text: "Late", votes: 2 },
  ],
  multi: false,
  closesAt: null,
  closedAt: null,
  closed: false,
  totalVoters: 3,
  createdBy: null,
  myVotes: ["b"],
};

test.each([
  [false, ["b"], "b", [], [1, 1], 2],
  [false, ["b"], "a", ["a"], [2, 1], 3],
  [true, ["b"], "a", ["a", "b"], [2, 2], 3],
  [true, [], "a", ["a"], [2, 2], 4],
])(
  "in a poll (multiple choice: %s) with the votes %j, a tap on %s selects %j",
  (multi, ballot, tapped, picks, votes, voters) => {
    expect(nextBallot({ ...poll, multi }, ballot, tapped)).toEqual(picks);
    const after = optimisticPoll(poll, ballot, picks);
    expect([after.options.map((option) => option.votes), after.totalVoters]).toEqual([votes, voters]);
  },
);

test.each([
  [0, "Closed"],
  [0.5, "Closes in 1m"],
  [59.5, "Closes in 1h"],
  [47.5 * 60, "Closes in 2d"],
])("a poll with %s minutes left shows %j", (minutes, line) => {
  expect(pollStatusLine({ ...poll, closesAt: minutes * MINUTE }, 0)).toBe(line);
});

test.each([
  [" ", ["Yes", "No"], null, { error: "Ask a question." }],
  ["Go?", ["Yes", " "], null, { error: "Give 2 to 10 options." }],
  ["Go?", ["Yes", " yes ", "No"], null, { error: "Each option must be different." }],
  ["Go?", ["Yes", "No"], 5 * MINUTE - 1, { error: "A poll stays open for at least 5 minutes." }],
  ["Go  on?", ["Yes", "", "No"], null, { poll: { question: "Go on?", options: ["Yes", "No"], multi: false } }],
])("the draft %j with options %j and the end %s gives %j", (question, options, end, result) => {
  expect(draftPoll(question, options, false, end, 0)).toStrictEqual(result);
});

test("a vote shows at once, ignores refreshes and further taps while it runs, and is rolled back when it fails", async () => {
  let fail = (_: Error) => {};
  const onVote = jest.fn(
    () =>
      new Promise<null>((_, reject) => {
        fail = reject;
      }),
  );
  const card = (shown: ChatPoll) => (
    <PollBubble poll={shown} author="You" onServer canClose onVote={onVote} onClose={() => {}} />
  );
  render(card(poll));
  fireEvent.press(screen.getByLabelText("Early, 1 vote"));
  screen.rerender(card({ ...poll, totalVoters: 9 }));
  expect(screen.getByLabelText("Early, 2 votes")).toBeChecked();
  fireEvent.press(screen.getByLabelText("Late, 1 vote"));
  expect(onVote.mock.calls).toEqual([[["a"]]]);

  await act(async () => fail(new Error("offline")));
  expect(screen.getByLabelText("Late, 2 votes")).toBeChecked();
  expect(screen.getByText("9 votes")).toBeTruthy();
});

test.each([
  ["closed", { ...poll, closed: true }, true],
  ["unsent", poll, false],
])("a long press on a %s poll opens its actions", (_, shown, onServer) => {
  const onLongPress = jest.fn();
  render(
    <PollBubble
      {...{ onServer, onLongPress }}
      poll={shown}
      author="You"
      canClose
      onVote={jest.fn()}
      onClose={() => {}}
    />,
  );
  fireEvent(screen.getByText("When?"), "longPress");
  expect(onLongPress).toHaveBeenCalled();
});
