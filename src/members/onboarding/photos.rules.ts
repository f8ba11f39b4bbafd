import type { Raw } from "@/lib/read";
import {
  changedPictures,
  type ProfilePicture,
  type ProfilePictures,
  pictureFields,
  picturesOf,
} from "../edit/pictures.rules";
import { isPlaceholderPhoto } from "../pictures/profilePhoto.rules";

const orNone = (picture: ProfilePicture) => (isPlaceholderPhoto(picture.url) ? { ...picture, url: null } : picture);

/** The default pictures, which a new profile has, count as none: here is where they are replaced. */
export function ownPictures(me: Raw): ProfilePictures {
  const { cover, avatar } = picturesOf(me);
  return { cover: orNone(cover), avatar: orNone(avatar) };
}

/** What to save of the pictures: only what is new. The avatar itself has yet to be cut out of `avatarOriginal`. */
export function photoChanges(now: ProfilePictures, saved: ProfilePictures) {
  const { coverImage, ...fields } = pictureFields(now, changedPictures(now, saved), null);
  return { ...fields, ...(now.cover.url !== saved.cover.url && { coverImage }) };
}
