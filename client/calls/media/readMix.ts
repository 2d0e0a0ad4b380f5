import type { Mix } from '#client/calls/media/createPicture.ts'
import { currentCall } from '#client/calls/shared/currentCall.ts'

/** What there is to see and hear in the call of this tab. `floor`: who speaks. */
export function readMix(floor: string): Mix {
  const { room, view, email = '' } = currentCall.get() ?? {}
  if (!room) return { people: [], screen: null, floor }
  const { peers, tracks } = room.getSnapshot()
  const nameOf = (id: string) => view?.participants.find(({ user_email }) => user_email === id)?.user_name ?? id
  const all = [...peers, { email, tracks }]
  return {
    people: all.map(({ email: id, tracks: { camera, audio } }) => ({ id, name: nameOf(id), camera, audio })),
    screen: all.find(person => person.tracks.screen)?.tracks.screen ?? null,
    floor,
  }
}
