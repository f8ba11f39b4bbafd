/** What a member asks others to do. */
export type Job = {
  id: string;
  ownerId: string;
  kind: string;
  title: string;
  words: string;
  budget: string;
  place: string;
  status: string;
  createdAt: number;
};

export type BookingRecords = {
  jobs: Job[];
};
