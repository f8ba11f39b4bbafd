import { changedPictures, type ProfilePictures, pictureFields } from "../edit/pictures.rules";

/** What to save of the pictures: only what is new. The avatar itself has yet to be cut out of `avatarOriginal`. */
export function photoChanges(now: ProfilePictures, saved: ProfilePictures) {
  const { coverImage, ...fields } = pictureFields(now, changedPictures(now, saved), null);
  return { ...fields, ...(now.cover.url !== saved.cover.url && { coverImage }) };
}
