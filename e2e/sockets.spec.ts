import { once } from "node:events";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { expect, test } from "@playwright/test";
import { WebSocket } from "ws";
import { serveSockets } from "../backend/sockets";

test("a socket service receives and answers messages, refuses with 4401, and lets its server close", async () => {
  const server = createServer().listen(0);
  const closeSockets = serveSockets(server, (url, peer) =>
    url.searchParams.has("ticket") ? { heard: (text) => peer.send(text.toUpperCase()), closed() {} } : undefined,
  );
  const url = `ws://localhost:${(server.address() as AddressInfo).port}`;

  expect((await once(new WebSocket(url), "close"))[0]).toBe(4401);

  const socket = new WebSocket(`${url}?ticket=1`);
  await once(socket, "open");
  socket.send("ping");
  expect(String((await once(socket, "message"))[0])).toBe("PING");

  closeSockets();
  await once(server.close(), "close");
});
