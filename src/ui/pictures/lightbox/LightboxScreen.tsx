import { Modal, Pressable } from "react-native";
import { RemoteImage } from "../RemoteImage";
import type { LightboxProps } from "./Lightbox";

export default function LightboxScreen({ images, startIndex = 0, onClose }: LightboxProps) {
  return (
    <Modal animationType="fade" onRequestClose={onClose}>
      <Pressable role="button" aria-label="Close photo" onPress={onClose} style={{ flex: 1, backgroundColor: "#000" }}>
        <RemoteImage uri={images[startIndex]} contentFit="contain" style={{ flex: 1 }} />
      </Pressable>
    </Modal>
  );
}
