// The realtime gateway: clients authenticate with the user's token, subscribe to channels and hear their events.
import type { Server } from 'node:http';
import { WebSocketServer, type WebSocket } from 'ws';
import type { User } from './users.ts';

export interface Realtime {
  /** Sends an event to everyone who is subscribed to the channel. */
  publish(channel: string, event: string, data: unknown): void;
  /** Breaks every realtime connection, as a lost network does. */
  disconnect(): void;
}

/**
 * `user` is empty until an auth frame brings a token that `userOf` knows; until then the other
 * actions are ignored without an answer.
 */
interface Client {
  user?: User;
  channels: string[];
}

type Frame =
  | { action: 'auth'; data: string }
  | { action: 'subscribe'; data: string[] }
  | { action: 'get_channel_connections'; data: string };

/**
 * Cuts the user down to the three fields that other clients may see, and passes undefined through.
 */
const person = (user?: User) => user && { id_user: user.id_user, name: user.name, photo: user.photo };

export function openRealtime(server: Server, userOf: (token: string) => User | undefined): Realtime {
  const clients = new Map<WebSocket, Client>();

  function publish(channel: string, event: string, data: unknown) {
    for (const [socket, { channels }] of clients)
      if (channels.includes(channel)) socket.send(JSON.stringify({ event, data }));
  }

  function subscribe(client: Client, channels: string[]) {
    // The new list replaces the old one as a whole and is set before anything is published. So a
    // client does not hear itself leave, but does hear itself join. Going from a and b to b and c
    // announces a departure on a and an arrival on c, and nothing on b.
    const before = client.channels;
    client.channels = channels;
    for (const channel of before) if (!channels.includes(channel)) publish(channel, 'user-left', person(client.user));
    for (const channel of channels)
      if (!before.includes(channel)) publish(channel, 'user-subscribed', person(client.user));
  }

  const gateway = new WebSocketServer({ server, path: '/realtime' });
  gateway.on('error', () => {}); // The server's own errors, which it reports itself.
  gateway.on('connection', socket => {
    const client: Client = { channels: [] };
    clients.set(socket, client);
    socket.on('message', (message: Buffer) => {
      const { action, data } = JSON.parse(message.toString()) as Frame;
      if (action === 'auth') {
        client.user = userOf(data);
        // These two replies are bare words, whereas events are sent as JSON.
        socket.send(client.user ? 'user-authorized' : 'user-unauthorized');
      } else if (client.user && action === 'subscribe') {
        subscribe(client, data);
      } else if (client.user && action === 'get_channel_connections') {
        const connected = [...clients.values()].filter(({ channels }) => channels.includes(data));
        socket.send(
          JSON.stringify({ event: 'connections-on-channel', data: connected.map(({ user }) => person(user)) }),
        );
      }
    });
    socket.on('close', () => {
      // Taken out of the map first, so nothing more is sent to the closed socket. The empty
      // subscription then announces the departure on each channel it had.
      clients.delete(socket);
      subscribe(client, []);
    });
  });

  return {
    publish,
    // Cuts the sockets without a closing handshake. The close handler above still runs for each,
    // so the map empties itself.
    disconnect: () => clients.forEach((_, socket) => socket.terminate()),
  };
}
