import { expect, test } from 'vitest'
import { buildVoiceWaveform, placeholderWaveform, storedWaveform, waveformFromAudio } from '#client/voice/waveform.ts'

test('a recording shows as 48 bars, however short or quiet it was', () => {
  expect(buildVoiceWaveform([0, 0, 0])).toEqual(Array(48).fill(0.12))
  expect(buildVoiceWaveform([NaN])).toEqual([])
  const ten = buildVoiceWaveform([0, 1, 2, 3, 4, 5, 6, 7, 8, -9])
  expect([ten.length, ten[0], ten[43], Math.min(...ten)]).toEqual([48, 0.12, 1, 0.12])
})

test.each([
  ['a list', { voice_waveform: [0.5, -1, 0.25] }, [0.5, 1, 0.25]],
  ['its text', { waveform: '[0.5, -1, 0.25]' }, [0.5, 1, 0.25]],
  ['the first that is not empty', { voice_waveform: [], metadata: { voiceWaveform: [2, 4, 1] } }, [0.5, 1, 0.25]],
  ['nothing that could be read', { waveform: '[0.5,', metadata: null }, []],
])('a record keeps %s', (_, file, heights) => {
  const bars = storedWaveform(file)
  expect(bars).toEqual(heights.flatMap(height => Array(16).fill(height)))
})

test('an unknown sound always looks the same, and another one different', () => {
  const bars = placeholderWaveform('note-1')
  expect(placeholderWaveform('note-1')).toEqual(bars)
  expect(placeholderWaveform('note-2')).not.toEqual(bars)
  expect([Math.min(...bars) >= 0.16, Math.max(...bars) <= 1]).toEqual([true, true])
})

test('a sound shows as loud as the louder of its channels', () => {
  const channels = [new Float32Array(960), new Float32Array(960)]
  channels[0]![0] = -0.4
  channels[1]![959] = 0.8
  const bars = waveformFromAudio({ length: 960, numberOfChannels: 2, getChannelData: at => channels[at]! })
  expect([bars.length, bars[0], bars[1], bars[47]].map(bar => Number(bar!.toFixed(2)))).toEqual([48, 0.5, 0.12, 1])
})
