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

/** A new profile has default pictures. They count as no picture, so that this step offers to replace them. */
export function ownPictures(me: Raw): ProfilePictures {
  const { cover, avatar } = picturesOf(me);
  return { cover: orNone(cover), avatar: orNone(avatar) };
}

/** The changed picture fields. The `avatar` itself must still be cropped from `avatarOriginal`. */
export function photoChanges(now: ProfilePictures, saved: ProfilePictures) {
  const { coverImage, ...fields } = pictureFields(now, changedPictures(now, saved), null);
  return { ...fields, ...(now.cover.url !== saved.cover.url && { coverImage }) };
}
