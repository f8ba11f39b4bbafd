export { WelcomeBackScreen as default } from "@/members/welcomeBack/WelcomeBackScreen";
