import { expect, test } from 'vitest'
import { voiceNoteExtension } from '#client/voice/createVoiceNoteRecorder.ts'
import { countLevelBars, resampleVoiceLevels } from '#client/voice/resampleVoiceLevels.ts'
import { soundDuration } from '#client/voice/soundDuration.ts'
import { gestureOf } from '#client/voice/startRecording.ts'

test.each([
  [20, -70, 'lock'],
  [-80, -30, 'cancel'],
  [-80, 110, undefined],
  [70, -68, 'lock'],
  [100, -68, undefined],
  [-77, 0, undefined],
])('a finger that has gone %i forwards and %i down means: %s', (forwards, down, meaning) => {
  expect(gestureOf(forwards, down)).toBe(meaning)
})

test('the line of levels fills its room', () => {
  expect([100, 600, 2000].map(countLevelBars)).toEqual([36, 150, 360])
  expect(resampleVoiceLevels([0, 1], 3)).toEqual([0.08, 0.54, 1])
  expect(resampleVoiceLevels([], 2)).toEqual([0.08, 0.08])
})

test('a recording is named for what it is', () => {
  expect(['audio/mp4', 'audio/ogg;codecs=opus', 'audio/webm', ''].map(voiceNoteExtension)).toEqual([
    'm4a',
    'ogg',
    'webm',
    'webm',
  ])
})

test.each([
  [{ duration_ms: 0, duration: '12' }, 12],
  [{ voice_duration_ms: 2500 }, 2.5],
  [{ metadata: { durationMs: '1500' } }, 1.5],
  [{}, 0],
])('%j lasts %f seconds', (file, seconds) => {
  expect(soundDuration(file)).toBe(seconds)
})
