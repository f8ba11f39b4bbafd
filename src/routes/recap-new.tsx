export { RecapComposerScreen as default } from "@/meets/recaps/composer/RecapComposerScreen";
