export { MyJobsScreen as default } from "@/shops/jobs/MyJobsScreen";
