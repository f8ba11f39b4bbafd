export { OnboardingScreen as default } from "@/members/onboarding/OnboardingScreen";
