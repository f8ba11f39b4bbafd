import { clubListingPrice, clubListingSubline, readClubListing } from "./listings.rules";

test.each([
  [350, "$350"],
  [1500, "$1,500"],
  [12.5, "$12.50"],
  [19.999, "$20"],
  [1234567.05, "$1,234,567.05"],
])("the price %d is shown as %s", (amount, words) => {
  expect(clubListingPrice(amount)).toBe(words);
});

test("a listing gets default values, and drops photos without a secure URL", () => {
  const photos = ["http://example.org/a.jpg", 7, " https://example.org/b.jpg "];
  const listing = readClubListing({
    id: "l",
    clubId: "c",
    kind: "car",
    status: "odd",
    photos,
    seller: { id: "s" },
    mileage: 142000,
    mileageUnit: "MI",
  });
  expect(listing).toMatchObject({
    title: "Car",
    status: "active",
    sellerId: "s",
    photos: ["https://example.org/b.jpg"],
  });
  expect(listing && clubListingSubline(listing)).toBe("142,000 km");
  expect(readClubListing({ id: "l", clubId: "c", kind: "boat" })).toBeNull();
});
