import { textIn } from '#client/calls/copy.ts'
import { callStartRecording, callStopRecording } from '#client/calls/data.ts'
import { followSpeakers } from '#client/calls/media/createSpeakers.ts'
import { readMix } from '#client/calls/media/readMix.ts'
import { createMixer } from '#client/calls/recording/createMixer.ts'
import { recordStream } from '#client/calls/recording/recordings.ts'
import { currentCall } from '#client/calls/shared/currentCall.ts'
import { toast } from '#client/ui/feedback/toast.ts'

/**
 * Records the call that this tab is in, until it ends or somebody presses stop. `continues` names the recording of somebody
 * who has left.
 */
export async function recordCall({ continues }: { continues?: string } = {}) {
  const { room, view, email = '', label } = currentCall.get()!
  const { recording } = await callStartRecording({ callId: view!.call.id, continues })

  let floor = ''
  const read = () => readMix(floor)
  const mixer = createMixer(read)
  const stopListening = followSpeakers(
    () => read().people.map(({ id, audio }) => ({ id, track: audio })),
    speakers => (floor = speakers.floor),
    () => true, // whoever records may look at something else
  )
  const stopNow = () => currentCall.get()?.stopRecording?.()
  const stopWatching = room!.subscribe(() => room!.getSnapshot().status === 'replaced' && stopNow())
  const close = () => {
    stopWatching()
    stopListening()
    mixer.close()
  }
  let stop: () => Promise<void>
  try {
    await mixer.resume()
    stop = await recordStream(mixer.stream, { id: recording.id, owner: email, label, onFull: stopNow })
  } catch (error) {
    close()
    callStopRecording({ recordingId: recording.id }).catch(() => {}) // the others see it once this person has left
    throw error
  }
  const now = currentCall.get()
  const end = async () => {
    const latest = currentCall.get()
    if (latest?.stopRecording) currentCall.set({ ...latest, stopRecording: undefined })
    await stop().finally(close)
    // Otherwise the person has left, and somebody else goes on with it.
    if (currentCall.get()?.room === room) callStopRecording({ recordingId: recording.id }).catch(() => {}) // the end says it too
    const t = textIn()
    toast({
      title: t('The recording is on its way'),
      description:
        view!.call.scope_type === 'MEETING'
          ? t('It stands with the meeting as soon as it is there.')
          : t('It stands in the conversation as soon as it is there.'),
    })
  }
  if (now?.room !== room) return end() // it has ended meanwhile
  currentCall.set({ ...now!, stopRecording: () => void end() })
}
