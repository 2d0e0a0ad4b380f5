/*
 * Checks how voice streams are registered, announced and released, with a plain object as the only
 * track so that its state can be set by hand.
 */
import { expect, test } from 'vitest'
import {
  activeOrlekVoiceOutputs,
  onOrlekVoiceOutput,
  registerOrlekVoiceOutput,
} from '#client/assistant/shared/orlekVoiceOutputCapture.ts'

test('a voice is announced once, and heard of until all who registered it are done', () => {
  const track = { readyState: 'live' }
  const voice = { getAudioTracks: () => [track] } as unknown as MediaStream
  const heard: MediaStream[] = []
  const stop = onOrlekVoiceOutput(stream => heard.push(stream))
  const [release, releaseOther] = [registerOrlekVoiceOutput(voice), registerOrlekVoiceOutput(voice)]
  expect(heard).toEqual([voice])
  release()
  // A second call of the same release must not count, or the other registration would be lost.
  release()
  expect(activeOrlekVoiceOutputs()).toEqual([voice])
  track.readyState = 'ended'
  expect(activeOrlekVoiceOutputs()).toEqual([])
  releaseOther()
  // An ended voice is not announced again.
  registerOrlekVoiceOutput(voice)
  expect(heard).toHaveLength(1)
  stop()
})
