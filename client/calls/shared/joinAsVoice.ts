import { openDoor } from '#client/calls/call/doors.ts'
import { createMediaRoom } from '#client/calls/room/createMediaRoom.ts'

interface Voice {
  callToken: string
  /** As the others see them. */
  email: string
  voice: MediaStreamTrack
  /** The call is over, or they are not to be there any more. */
  onEnded: () => void
}

/** Takes part in a call with nothing but a voice, beside the call that somebody may have in this tab. */
export function joinAsVoice({ callToken, email, voice, onEnded }: Voice) {
  const door = openDoor('', callToken)
  const room = createMediaRoom({
    door,
    email,
    voice,
    onChanged({ call, participants }) {
      const own = participants.find(({ user_email }) => user_email === email)
      if (call.status === 'ENDED' || own?.invite_status !== 'JOINED') onEnded()
    },
    onRefused: async () => onEnded(),
    onLost: () => {},
    onRecorderLeft: () => {},
  })
  void room.setMicrophone(true)
  return room
}
