import { expect, test } from 'vitest'
import { compareReports, inboundRtpProgressed, type LinkMetrics, type Report } from '#client/calls/media/linkMetrics.ts'
import { beginAdaptation, stepQualityAdaptation } from '#client/calls/media/qualityAdaptation.ts'
import { senderEncodingFor } from '#client/calls/media/senders.ts'

const calm: LinkMetrics = {
  bandwidthLimited: false,
  cpuLimited: false,
  connectionFailed: false,
  froze: false,
  lossRatio: 0,
  rttMs: 20,
}
const at = (now: number) => ({ now, camera: true, screen: false, peers: 1, isHidden: false, isMobile: false })

test('a picture takes less the more people there are, and least on a phone', () => {
  const sent = (...input: Parameters<typeof senderEncodingFor>) => {
    const { maxBitrate, maxFramerate, scaleResolutionDownBy } = senderEncodingFor(...input)
    return [maxBitrate, maxFramerate, Math.round(scaleResolutionDownBy * 1000) / 1000]
  }
  expect([
    sent('camera', 'high', 1, false),
    sent('camera', 'survival', 1, false),
    sent('camera', 'high', 5, false),
    sent('screen', 'high', 12, false),
    sent('camera', 'high', 1, true),
  ]).toEqual([
    [3_500_000, 30, 1],
    [300_000, 15, 2],
    [700_000, 15, 1.118],
    [416_666, 5, 1.5],
    [1_200_000, 20, 1],
  ])
})

test('a poor line is met at once, and trusted again only after a while', () => {
  let state = stepQualityAdaptation(beginAdaptation(0), { ...calm, lossRatio: 0.12 }, at(2_000))
  expect([state.profile, state.grade]).toEqual(['low', 'poor'])
  for (let time = 4_000; time <= 30_000; time += 2_000) state = stepQualityAdaptation(state, calm, at(time))
  expect([state.profile, state.grade]).toEqual(['low', 'good'])
  state = stepQualityAdaptation(state, calm, at(32_000))
  expect(state.profile).toBe('balanced')
  for (const time of [34_000, 36_000]) state = stepQualityAdaptation(state, { ...calm, cpuLimited: true }, at(time))
  expect(state.profile).toBe('survival')
})

test('a call that has just begun is not called poor only because little is sent yet', () => {
  const careful = { ...calm, bandwidthLimited: true }
  const first = stepQualityAdaptation(beginAdaptation(0), careful, at(2_000))
  const later = [6_000, 20_000].map(time => stepQualityAdaptation(first, careful, at(time)).grade)
  expect([first.grade, ...later]).toEqual(['measuring', 'fair', 'poor'])
})

test.each([
  ['little', 50_000, undefined],
  ['all that it carries', 120_000, 1_000_000],
])('a line over which goes %s shows what it is good for', (_, bytesSent, availableOutgoingBitrate) => {
  const report = (timestamp: number, bytesSent: number): Report =>
    new Map([
      [
        'pair',
        {
          id: 'pair',
          type: 'candidate-pair',
          selected: true,
          availableOutgoingBitrate: 1_000_000,
          timestamp,
          bytesSent,
        },
      ],
      ['out', { id: 'out', type: 'outbound-rtp', qualityLimitationReason: 'bandwidth' }],
    ])
  const metrics = compareReports(report(2_000, bytesSent), report(1_000, 0))
  expect(metrics).toMatchObject({ availableOutgoingBitrate, bandwidthLimited: !!availableOutgoingBitrate })
})

test('what each of several lines carries is compared with what goes over one of them', () => {
  const full = { ...calm, availableOutgoingBitrate: 1_200_000 }
  const at3 = { ...at(30_000), peers: 3 }
  expect(stepQualityAdaptation(beginAdaptation(0), full, at3).grade).not.toBe('poor')
  expect(stepQualityAdaptation(beginAdaptation(0), full, at(30_000)).grade).toBe('poor')
})

test('a line that never carries more is tried ever more seldom', () => {
  let state = beginAdaptation(0)
  const tries: number[] = []
  for (let now = 0; now < 20 * 60_000; now += 2_000) {
    const metrics = state.profile === 'survival' ? calm : { ...calm, availableOutgoingBitrate: 400_000 }
    const next = stepQualityAdaptation(state, metrics, at(now))
    if (state.profile === 'survival' && next.profile === 'low') tries.push(now)
    state = next
  }
  const pauses = tries.slice(1).map((time, index) => time - tries[index]!)
  expect(pauses.length).toBeGreaterThan(2)
  expect(pauses).toEqual(pauses.toSorted((one, other) => one - other))
  expect(pauses.at(-1)).toBeGreaterThan(4 * 60_000)
})

test('two reports tell what was lost meanwhile, and whether somebody is still heard', () => {
  const report = (entry: object): Report => new Map([['in', { id: 'in', type: 'inbound-rtp', mid: '0', ...entry }]])
  const before = report({
    kind: 'audio',
    packetsLost: 0,
    packetsReceived: 100,
    totalSamplesReceived: 0,
    concealedSamples: 0,
  })
  const now = report({
    kind: 'audio',
    packetsLost: 10,
    packetsReceived: 190,
    totalSamplesReceived: 100,
    concealedSamples: 30,
  })
  expect(compareReports(now, before).lossRatio).toBe(0.1)
  expect(compareReports(now).lossRatio).toBeUndefined()
  expect([inboundRtpProgressed(now, before, '0'), inboundRtpProgressed(now, new Map(), '0')]).toEqual([
    false,
    undefined,
  ])
})
