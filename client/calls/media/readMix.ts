import type { Mix } from '#client/calls/media/createPicture.ts'
import { currentCall } from '#client/calls/shared/currentCall.ts'
import { languageStore } from '#client/core/text/languageStore.ts'
import { nameInCall } from '#common/calls/nameInCall.ts'

/** What there is to see and hear in the call of this tab. `floor`: who speaks. */
export function readMix(floor: string): Mix {
  const { room, view, email = '' } = currentCall.get() ?? {}
  if (!room) return { people: [], screen: null, floor }
  const { peers, tracks } = room.getSnapshot()
  const { language } = languageStore.getSnapshot()
  const known = new Map(view?.participants.map(person => [person.user_email, nameInCall(person, language)]))
  const all = [...peers, { email, tracks }]
  return {
    people: all.map(({ email: id, tracks: { camera, audio } }) => ({ id, name: known.get(id) ?? id, camera, audio })),
    screen: all.find(person => person.tracks.screen)?.tracks.screen ?? null,
    floor,
  }
}
