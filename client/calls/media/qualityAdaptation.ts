import type { LinkMetrics } from '#client/calls/media/linkMetrics.ts'
import { QUALITY_PROFILES, type QualityProfile, requiredSendBitrate } from '#client/calls/media/senders.ts'

const SMOOTHED = ['lossRatio', 'rttMs', 'jitterMs'] as const
type Smoothed = Partial<Record<(typeof SMOOTHED)[number], number>>

const WARM_UP_MS = 6_000
const CAUTION_MS = 30_000
/** Where more has failed again and again, it is tried this seldom. */
const MOST_CAUTION_MS = 8 * 60_000

export interface QualityAdaptationState {
  profile: QualityProfile
  badSamples: number
  goodSamples: number
  startedAt: number
  lastDowngradeAt: number
  lastUpgradeAt: number
  /** How long to be content with less after a downgrade. */
  cautionMs: number
  smoothed: Smoothed
  grade: 'measuring' | 'poor' | 'fair' | 'good'
}

export const beginAdaptation = (now: number): QualityAdaptationState => ({
  profile: 'high',
  badSamples: 0,
  goodSamples: 0,
  startedAt: now,
  lastDowngradeAt: 0,
  lastUpgradeAt: 0,
  cautionMs: CAUTION_MS,
  smoothed: {},
  grade: 'measuring',
})

interface Situation {
  now: number
  camera: boolean
  screen: boolean
  peers: number
  isHidden: boolean
  isMobile?: boolean
}

/** Until then browsers find out how much they can send, and say that it is little. */
const SETTLED_MS = 20_000

/** Chooses how much is sent from now on: quickly less on a poor line, and only slowly more again. */
export function stepQualityAdaptation(
  state: QualityAdaptationState,
  metrics: LinkMetrics,
  { now, camera, screen, peers, isHidden, isMobile }: Situation,
): QualityAdaptationState {
  const smoothed: Smoothed = {}
  for (const name of SMOOTHED) {
    const [old, value] = [state.smoothed[name], metrics[name]]
    smoothed[name] = old === undefined || value === undefined ? (value ?? old) : 0.7 * old + 0.3 * value
  }
  const { lossRatio, rttMs, jitterMs } = smoothed
  const { availableOutgoingBitrate: available } = metrics
  const level = QUALITY_PROFILES.indexOf(state.profile)
  const needs = (at: number) =>
    requiredSendBitrate(QUALITY_PROFILES[Math.min(at, 3)]!, { camera, screen }, peers, isMobile)

  const severe =
    metrics.connectionFailed ||
    (metrics.sendQueueMs ?? 0) >= 300 ||
    (metrics.lossRatio ?? 0) >= 0.12 ||
    (metrics.rttMs ?? 0) >= 800
  const isLimited = metrics.bandwidthLimited || (available !== undefined && available < 0.85 * needs(level))
  const isLineBad =
    severe ||
    (metrics.sendQueueMs ?? 0) >= 150 ||
    (lossRatio ?? 0) >= 0.05 ||
    (rttMs ?? 0) >= 350 ||
    (jitterMs ?? 0) >= 80 ||
    metrics.cpuLimited ||
    metrics.froze
  const bad = isLineBad || isLimited
  const good =
    !bad &&
    SMOOTHED.some(name => smoothed[name] !== undefined) &&
    (lossRatio ?? 0) < 0.02 &&
    (rttMs ?? 0) < 180 &&
    (jitterMs ?? 0) < 40 &&
    (available === undefined || available >= 1.25 * needs(level + 1))

  const isWarm = now - state.startedAt >= WARM_UP_MS
  const badSamples = isWarm && bad ? state.badSamples + 1 : 0
  const goodSamples = isWarm && good ? state.goodSamples + 1 : 0
  const isPoor = isLineBad || (isLimited && now - state.startedAt >= SETTLED_MS)
  const grade = !(isWarm || severe) ? 'measuring' : isPoor ? 'poor' : good ? 'good' : 'fair'
  // Only by sending more one finds out whether the line carries it.
  const hasFailed = !!state.lastUpgradeAt && now - state.lastUpgradeAt < CAUTION_MS
  const longer = Math.min(2 * state.cautionMs, MOST_CAUTION_MS)
  const next = { ...state, smoothed, badSamples, goodSamples, grade } as const
  const move = (by: number) => ({
    ...next,
    badSamples: 0,
    goodSamples: 0,
    profile: QUALITY_PROFILES[Math.max(0, level + by)]!,
    ...(by > 0 ? { lastUpgradeAt: now } : { lastDowngradeAt: now, cautionMs: hasFailed ? longer : CAUTION_MS }),
  })
  if (level > 0 && severe) return move(-2)
  if (level > 0 && badSamples >= 2) return move(metrics.cpuLimited ? -2 : -1)
  const mayRise = level < 3 && goodSamples >= 10 && now - state.lastDowngradeAt >= state.cautionMs && !isHidden
  return mayRise ? move(1) : next
}
