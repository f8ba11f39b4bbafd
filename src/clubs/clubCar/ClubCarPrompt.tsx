// Stand-in: the card on the club's feed that asks a member for another club car.
export function ClubCarPrompt() {
  return null;
}
