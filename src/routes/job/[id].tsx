export { JobScreen as default } from "@/shops/jobs/page/JobScreen";
