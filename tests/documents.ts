// Stands in for `platform/documents`: give it a file with `mockResolvedValueOnce`.
export const pickTextFile = jest.fn(async (): Promise<{ name: string; text: string } | null> => null);
