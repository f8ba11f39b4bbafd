export { SignupScreen as default } from "@/signin/signup/SignupScreen";
