import { useEffect, useEffectEvent, useState } from "react";
import { markFeedDirty } from "@/feed/home/feedDirty";
import { oneOf, type Raw, readId, text } from "@/lib/read";
import { createJourneyEntry, updateJourneyEntry, uploadJournalPhoto } from "@/services/garage/journal";
import { backOr } from "@/ui/navigation/navigate";
import { useSignInFirst } from "@/ui/navigation/useSignInFirst";
import { PHOTO_PROBLEMS } from "@/ui/photos/photos.rules";
import { usePhotoUploads } from "@/ui/photos/usePhotoUploads";
import { buildRoute } from "../../builds/builds.rules";
import { useFormSave } from "../../useFormSave";
import type { JourneyEntry } from "../entries.rules";
import { ENTRY_KIND_LABEL, isValidDateInput } from "../journalKinds.rules";
import {
  emptyJournalForm,
  type JournalForm,
  journalFormError,
  modsVisible,
  photoLimit,
  seedJournalForm,
  TOO_MANY_PHOTOS,
} from "./journalForm.rules";
import { buildJournalCreateFields, buildJournalEditPayload } from "./journalPayload.rules";
import { type Placement, placementChanges, placementFields, placementOf } from "./placement.rules";
import { usePartRows } from "./usePartRows";

const PREFILLED_KINDS = ["MODIFICATION", "MILESTONE", "GENERAL"];

const prefilled = ({ prefillKind, prefillTitle, prefillBody }: Raw): JournalForm => ({
  ...emptyJournalForm(),
  kind: oneOf(PREFILLED_KINDS, prefillKind) ?? (prefillTitle ? "GENERAL" : "MODIFICATION"),
  title: text(prefillTitle),
  body: text(prefillBody),
});

/** The form for a new entry, prefilled from the route's parameters, or for the stored `entry`. */
export function useJournalEditor(params: Raw, entry?: JourneyEntry) {
  const buildId = readId(params.buildId);
  const [seed] = useState(() => entry && seedJournalForm(entry));
  const [fields, setFields] = useState(() => seed ?? prefilled(params));
  const [placement, setPlacement] = useState(() =>
    placementOf(entry ?? { kind: params.entryKind === "general" ? "general" : "build" }),
  );
  const [captions, setCaptions] = useState(() =>
    Object.fromEntries(fields.photos.map(({ url, caption }) => [url, caption])),
  );
  const parts = usePartRows(fields.parts);
  const strip = usePhotoUploads(uploadJournalPhoto, photoLimit(seed));
  const signInFirst = useSignInFirst();
  const { save, saving, error, setProblem } = useFormSave(strip.photos, [TOO_MANY_PHOTOS]);

  const seedStrip = useEffectEvent(() => strip.seed(fields.photos.map(({ url }) => url)));
  useEffect(() => seedStrip(), []);

  // Defined outside the returned object, because new functions on every render would render every field for each
  // letter.
  function change(changes: Partial<JournalForm>) {
    setFields((now) => ({ ...now, ...changes }));
    if ("kind" in changes || "title" in changes || "installDate" in changes) setProblem("");
  }

  function place(changes: Partial<Placement>) {
    setPlacement((now) => ({ ...now, ...changes }));
    if ("date" in changes) setProblem("");
  }

  function problemOf(form: JournalForm) {
    if (!entry && !buildId) return "Open this from a build.";
    if (strip.uploading) return PHOTO_PROBLEMS.unfinished;
    return (
      journalFormError(form, seed) ??
      (isValidDateInput(placement.date.trim()) ? "" : "The date should look like 2024-06-30.")
    );
  }

  function submit() {
    setProblem("");
    if (signInFirst()) return;
    const form = {
      ...fields,
      parts: parts.rows,
      photos: strip.urls.map((url) => ({ url, caption: captions[url] ?? "" })),
    };
    const problem = problemOf(form);
    if (problem) return setProblem(problem);
    const ending = {
      signedOut: "Sign in to post an update.",
      leave: () => backOr(buildId ? buildRoute(buildId) : "/builds"),
    };
    if (entry && seed) {
      const changes = {
        ...buildJournalEditPayload(entry, seed, form),
        ...placementChanges(placementOf(entry), placement),
      };
      return save((signal) => updateJourneyEntry(entry.id, changes, signal).then(markFeedDirty), {
        saved: "Update saved",
        failure: "Could not save",
        ...ending,
      });
    }
    const body = { buildId, ...buildJournalCreateFields(form), ...placementFields(placement) };
    save((signal) => createJourneyEntry(body, signal), {
      saved: `${ENTRY_KIND_LABEL[placement.kind]} posted`,
      failure: "Posting failed — try again.",
      ...ending,
    });
  }

  return {
    fields,
    parts,
    placement,
    captions,
    strip,
    saving,
    error,
    submit,
    showsMods: modsVisible(fields.kind, seed),
    change,
    place,
    setCaption: (url: string, caption: string) => setCaptions((now) => ({ ...now, [url]: caption })),
  };
}
