export const QUICK_REACTIONS = ["❤️", "👍", "😂", "😮", "😢", "🔥"];

const group = (name: string, emojis: string) => ({ name, emojis: emojis.split(" ") });

// Joiners are written as escapes, because an editor doesn't show when one gets lost.
export const REACTION_CATEGORIES = [
  group(
    "Smileys",
    "😀 😁 😂 🤣 😊 😇 🙂 🙃 😉 😌 😍 🥰 😘 😋 😛 😜 🤪 😎 🤩 🥳 🤗 🤔 🫡 😏 😬 🫠 😴 🤤 😮\u200D💨 🥵 🥶",
  ),
  group("Gestures", "👍 👎 👏 🙌 🙏 🤝 👊 ✊ 🤞 ✌️ 🤟 🤘 👌 🤌 🤏 👆 👇 👈 👉 🖐️ ✋ 💪 🦵 🧠 👀 👁️ 🫵 🫶"),
  group("Hearts", "❤️ 🧡 💛 💚 💙 💜 🤎 🖤 🤍 💖 💗 💓 💞 💕 💘 💝 💟 ❣️ 💔 ❤️\u200D🔥 ❤️\u200D🩹 ♥️"),
  group("Cars", "🚗 🏎️ 🏁 🚙 🚕 🛻 🚐 🚛 🚚 🚜 🏍️ 🛵 🚲 🛞 ⛽ 🛣️ 🚦 🚥 🧰 🔧 🔩 🛠️ ⚙️ 🧯 🪫 🔋"),
  group("Activities", "🎮 🏆 🥇 🥈 🥉 🎯 🎲 🎨 🎸 🎺 🎷 🎻 🎤 🎧 📸 🎬 🎭 🎪 ⚽ 🏀 🏈 ⚾ 🎾 🏐 🏓 🎿 🏂"),
  group("Food", "☕ 🍵 🍺 🍻 🥤 🧃 🍕 🍔 🌮 🌯 🍟 🍿 🥞 🧇 🥐 🍩 🍪 🍰 🎂 🍫 🍬 🍭 🍦 🍎 🍌 🍓 🥑"),
  group("Objects", "🔥 💯 ✨ ⭐ 🌟 💫 ⚡ ☀️ 🌙 ⛈️ 🌈 ❄️ ☃️ 🎉 🎊 🎁 💰 💸 💎 🏠 🔑 📱 💻 ⌚ 📷 🎥"),
];
