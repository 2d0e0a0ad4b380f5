/** How a connection does. What is missing is not known. */
export interface LinkMetrics {
  /** For how much the line is good. Nobody knows it while less is sent: a browser finds out only by sending more. */
  availableOutgoingBitrate?: number
  /** The picture is worse than it could be, because the line is full. */
  bandwidthLimited: boolean
  cpuLimited: boolean
  connectionFailed: boolean
  froze: boolean
  /** For how long packets wait before they leave. */
  sendQueueMs?: number
  audioBufferMs?: number
  jitterMs?: number
  /** From 0 to 1. */
  lossRatio?: number
  rttMs?: number
}

/** Only what belongs to some kinds of entries, as browsers report them. */
interface Entry {
  id: string
  type: string
  kind?: string
  isRemote?: boolean
  timestamp?: number
  selected?: boolean
  nominated?: boolean
  state?: string
  selectedCandidatePairId?: string
  remoteId?: string
  qualityLimitationReason?: string
  availableOutgoingBitrate?: number
  currentRoundTripTime?: number
  roundTripTime?: number
  fractionLost?: number
  jitter?: number
  packetsLost?: number
  packetsReceived?: number
  packetsSent?: number
  bytesSent?: number
  freezeCount?: number
  totalPacketSendDelay?: number
  jitterBufferDelay?: number
  jitterBufferEmittedCount?: number
  bytesReceived?: number
  framesDecoded?: number
  totalSamplesReceived?: number
  concealedSamples?: number
  mid?: string
}
export type Report = Map<string, Entry>
export const reportOf = (stats: RTCStatsReport) => new Map(stats as unknown as Iterable<[string, Entry]>)

const known = (values: (number | undefined)[]) => values.filter(value => value !== undefined && Number.isFinite(value))
const largest = (values: (number | undefined)[]) => {
  const all = known(values) as number[]
  return all.length ? Math.max(...all) : undefined
}
/** Browsers take a line to be good for half as much again as they send, until it shows that it is not. */
const FULL = 0.75

const inMs = (seconds?: number) => (seconds === undefined ? undefined : seconds * 1000)

type Counter = { [Name in keyof Entry]-?: number extends Entry[Name] ? Name : never }[keyof Entry]

/** What has come to pass between two reports of one connection. */
export function compareReports(now: Report, before: Report = new Map()): Omit<LinkMetrics, 'connectionFailed'> {
  const entries = [...now.values()]
  const rise = ({ id, ...entry }: Entry, name: Counter) => {
    const [current, earlier] = [(entry as Entry)[name], before.get(id)?.[name]]
    return current === undefined || earlier === undefined ? undefined : current - earlier
  }
  const delay = (entry: Entry, total: Counter, count: Counter) => {
    const [spent, times] = [rise(entry, total), rise(entry, count)]
    return spent !== undefined && spent >= 0 && times ? (spent / times) * 1000 : undefined
  }
  const loss = (entry: Entry) => {
    const [lost, received] = [rise(entry, 'packetsLost'), rise(entry, 'packetsReceived')].map(
      value => value && Math.max(0, value),
    )
    return lost === undefined || received === undefined || !(lost + received) ? undefined : lost / (lost + received)
  }
  const chosen = entries.find(({ type }) => type === 'transport')?.selectedCandidatePairId
  const pairs = entries.filter(({ type }) => type === 'candidate-pair')
  const pair =
    pairs.find(({ id }) => id === chosen) ??
    pairs.find(({ selected }) => selected) ??
    pairs.find(({ nominated, state }) => nominated && state === 'succeeded')
  const outgoing = entries.filter(({ type, isRemote }) => type === 'outbound-rtp' && !isRemote)
  const incoming = entries.filter(({ type, isRemote }) => type === 'inbound-rtp' && !isRemote)
  const answers = outgoing.flatMap(({ remoteId = '' }) => now.get(remoteId) ?? [])
  const sent = pair && delay(pair, 'bytesSent', 'timestamp') // bytes in a second
  const isFull = !!pair?.availableOutgoingBitrate && (sent ?? 0) * 8 >= FULL * pair.availableOutgoingBitrate
  const isLimitedBy = (reason: string) => outgoing.some(entry => entry.qualityLimitationReason === reason)
  return {
    availableOutgoingBitrate: isFull ? pair.availableOutgoingBitrate : undefined,
    bandwidthLimited: isFull && isLimitedBy('bandwidth'),
    cpuLimited: isLimitedBy('cpu'),
    froze: incoming.some(entry => (rise(entry, 'freezeCount') ?? 0) > 0),
    sendQueueMs: largest(outgoing.map(entry => delay(entry, 'totalPacketSendDelay', 'packetsSent'))),
    audioBufferMs: largest(
      incoming.map(entry =>
        entry.kind === 'audio' ? delay(entry, 'jitterBufferDelay', 'jitterBufferEmittedCount') : undefined,
      ),
    ),
    jitterMs: largest(incoming.map(({ jitter }) => inMs(jitter))),
    lossRatio: largest([
      ...answers.flatMap(entry => [entry.fractionLost && Math.min(1, Math.max(0, entry.fractionLost)), loss(entry)]),
      ...incoming.map(loss),
    ]),
    rttMs: largest([pair?.currentRoundTripTime, ...answers.map(({ roundTripTime }) => roundTripTime)].map(inMs)),
  }
}

/** The worst of all connections counts. */
export function aggregateLinkMetrics(all: LinkMetrics[]): LinkMetrics {
  const any = (name: 'bandwidthLimited' | 'cpuLimited' | 'connectionFailed' | 'froze') => all.some(each => each[name])
  const most = (name: 'sendQueueMs' | 'audioBufferMs' | 'jitterMs' | 'lossRatio' | 'rttMs') =>
    largest(all.map(each => each[name]))
  const bitrates = known(all.map(each => each.availableOutgoingBitrate)) as number[]
  return {
    availableOutgoingBitrate: bitrates.length ? Math.min(...bitrates) : undefined,
    bandwidthLimited: any('bandwidthLimited'),
    cpuLimited: any('cpuLimited'),
    connectionFailed: any('connectionFailed'),
    froze: any('froze'),
    sendQueueMs: most('sendQueueMs'),
    audioBufferMs: most('audioBufferMs'),
    jitterMs: most('jitterMs'),
    lossRatio: most('lossRatio'),
    rttMs: most('rttMs'),
  }
}

/** Whether anything of a track has arrived between two reports. Sound that is mostly made up by the browser has not. */
export function inboundRtpProgressed(now: Report, before: Report, mid: string | null) {
  const entry = [...now.values()].find(each => each.type === 'inbound-rtp' && each.mid === mid)
  const earlier = entry && before.get(entry.id)
  if (!earlier) return undefined
  const rise = (name: Counter) => (entry[name] ?? 0) - (earlier[name] ?? 0)
  if (entry.kind === 'video') return rise(entry.framesDecoded === undefined ? 'bytesReceived' : 'framesDecoded') > 0
  const total = rise('totalSamplesReceived')
  const isHeard = !total || (total - rise('concealedSamples')) / total >= 0.8
  return isHeard && rise('packetsReceived') > 0
}
