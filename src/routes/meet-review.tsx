export { MeetReviewScreen as default } from "@/meets/reviews/MeetReviewScreen";
