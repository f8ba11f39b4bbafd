export { ComposerScreen as default } from "@/feed/composer/ComposerScreen";
