// With WORKSPACE set, builds and reports get folders of their own, so that several people can test in one tree.
const own = (folder) => (process.env.WORKSPACE ? `${folder}/${process.env.WORKSPACE}` : folder);

export const DIST = own("dist");
export const REPORTS = own(".test");
