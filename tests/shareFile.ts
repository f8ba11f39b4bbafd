import type { TextFile } from "@/platform/shareFile";

// Stands in for `platform/shareFile`.
export const shareTextFile = jest.fn(async (_file: TextFile) => true);
