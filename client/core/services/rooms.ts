/*
 * Maps room actions to requests, with the room list as the one read that goes through
 * `readThrough`. Changes to rooms and to one's own membership use `change`, which invalidates
 * reads once the server has answered, so the list is asked for again. Messages, reactions, read
 * positions, invitations, access requests and live sessions use plain `send` and leave held reads
 * alone.
 */
import { readKey, readThrough } from '#client/core/http/readThrough.ts'
import { type Answer, at, change, listIn, read, send } from '#client/core/services/serviceCalls.ts'

/** Rooms in which people of a workspace meet at any time, with their members, messages and live sessions. */
export const rooms = {
  // Workspace and query are both part of the key, so lists with different filters do not share an
  // answer. The times are 15 seconds and 30 minutes.
  list: (workspaceId: string, query: object = {}) =>
    readThrough(
      readKey('read:rooms', workspaceId, query),
      async signal => {
        const found = await read(at`/rooms/workspaces/${workspaceId}/rooms`, query, { signal })
        // Either list may be missing from the answer; both become arrays, and other fields pass
        // through.
        return { ...found, rooms: listIn(found.rooms), categories: listIn(found.categories) }
      },
      { ttlMs: 15_000, persistMs: 1_800_000, staleIfError: true },
    ),
  create: (workspaceId: string, room?: object) => change('POST', at`/rooms/workspaces/${workspaceId}/rooms`, room),
  get: (id: string) => read(at`/rooms/${id}`),
  update: (id: string, patch?: object) => change('PATCH', at`/rooms/${id}`, patch),
  // A DELETE without data carries no body, whereas the other methods send at least `{}`.
  archive: (id: string) => change('DELETE', at`/rooms/${id}`),

  join: (id: string) => change('POST', at`/rooms/${id}/join`),
  leave: (id: string) => change('POST', at`/rooms/${id}/leave`),
  requestAccess: (id: string) => send('POST', at`/rooms/${id}/access-requests`),
  invite: (id: string, invitation?: object) => send('POST', at`/rooms/${id}/invites`, invitation),
  members: async (id: string) => listIn((await read(at`/rooms/${id}/members`)).members),

  // Keeps whatever else came with the page, and makes `messages` an array even if the server left
  // it out.
  async messages(id: string, query?: object): Promise<Answer & { messages: Answer[] }> {
    const found = await read(at`/rooms/${id}/messages`, query)
    return { ...found, messages: listIn(found.messages) }
  },
  sendMessage: (id: string, message?: object) => send('POST', at`/rooms/${id}/messages`, message),
  updateMessage: (id: string, messageId: string, patch?: object) =>
    send('PATCH', at`/rooms/${id}/messages/${messageId}`, patch),
  deleteMessage: (id: string, messageId: string) => send('DELETE', at`/rooms/${id}/messages/${messageId}`),
  react: (id: string, messageId: string, emoji: string) =>
    send('POST', at`/rooms/${id}/messages/${messageId}/reactions`, { emoji }),
  markRead: (id: string, position?: object) => send('POST', at`/rooms/${id}/read`, position),

  joinLive: (id: string, session?: object) => send('POST', at`/rooms/${id}/live/join`, session),
  leaveLive: (id: string, session?: object) => send('POST', at`/rooms/${id}/live/leave`, session),
}
