export { ForgotScreen as default } from "@/signin/forgot/ForgotScreen";
