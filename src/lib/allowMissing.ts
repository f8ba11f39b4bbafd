type Found<T extends readonly unknown[]> = { -readonly [K in keyof T]: Awaited<T[K]> | null };

/** For what is loaded from several requests: null in the place of one that failed. Rejects when all have failed. */
export async function allowMissing<const T extends readonly unknown[]>(requests: T): Promise<Found<T>> {
  const answers = await Promise.allSettled(requests);
  const [first] = answers;
  if (first?.status === "rejected" && answers.every(({ status }) => status === "rejected")) throw first.reason;
  return answers.map((answer) => (answer.status === "fulfilled" ? answer.value : null)) as Found<T>;
}
