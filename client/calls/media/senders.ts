import { cameraTier, isMobileDevice } from '#client/calls/media/capture.ts'

export const QUALITY_PROFILES = ['survival', 'low', 'balanced', 'high'] as const
export type QualityProfile = (typeof QUALITY_PROFILES)[number]
export type VideoSource = 'camera' | 'screen'

/** What all copies of a picture together may take, and how it looks. */
const ENCODINGS: Record<QualityProfile, Record<VideoSource, { bitrate: number; frameRate: number; scale: number }>> = {
  high: {
    camera: { bitrate: 3_500_000, frameRate: 30, scale: 1 },
    screen: { bitrate: 5_000_000, frameRate: 30, scale: 1 },
  },
  balanced: {
    camera: { bitrate: 1_800_000, frameRate: 30, scale: 1.5 },
    screen: { bitrate: 2_500_000, frameRate: 20, scale: 1 },
  },
  low: {
    camera: { bitrate: 800_000, frameRate: 20, scale: 2 },
    screen: { bitrate: 1_200_000, frameRate: 12, scale: 1 },
  },
  survival: {
    camera: { bitrate: 300_000, frameRate: 15, scale: 3 },
    screen: { bitrate: 500_000, frameRate: 8, scale: 1.5 },
  },
}

/** How a picture is sent to one of so many others. */
export function senderEncodingFor(
  source: VideoSource,
  profile: QualityProfile,
  peers: number,
  isMobile = isMobileDevice(),
) {
  const count = Math.max(1, Math.floor(peers))
  const { bitrate, frameRate, scale } = ENCODINGS[profile][source]
  const isCamera = source === 'camera'
  const tier = cameraTier(count, isMobile)
  const size = tier.width / 1920
  const most = isMobile ? (isCamera ? 1_200_000 : 2_000_000) : Infinity
  const smooth = isMobile ? (isCamera ? tier.frameRate : 10) : 30
  const shared = count >= 12 ? (isCamera ? 8 : 5) : count >= 5 ? 15 : 30
  return {
    maxBitrate: Math.floor(Math.min(bitrate, most) / count),
    maxFramerate: Math.min(frameRate, smooth, shared),
    scaleResolutionDownBy: isCamera
      ? Math.max(1, scale * size, Math.min(6, Math.sqrt(count)) * size)
      : Math.max(scale, count >= 12 ? 1.5 : 1),
  }
}

/** What a profile takes of the line to each of the others: the browser measures these one by one. */
export const requiredSendBitrate = (
  profile: QualityProfile,
  sources: Partial<Record<VideoSource, boolean>>,
  peers: number,
  isMobile?: boolean,
) =>
  (['camera', 'screen'] as const).reduce(
    (sum, source) => sum + (sources[source] ? senderEncodingFor(source, profile, peers, isMobile).maxBitrate : 0),
    0,
  )

async function setEncodings(
  sender: RTCRtpSender,
  encoding: Partial<RTCRtpEncodingParameters>,
  more: Partial<RTCRtpSendParameters> & { degradationPreference?: string } = {},
) {
  const parameters = sender.getParameters()
  const encodings = parameters.encodings?.length ? parameters.encodings : [{}]
  await sender.setParameters({ ...parameters, ...more, encodings: encodings.map(each => ({ ...each, ...encoding })) })
}

/** Browsers refuse what they do not know, so the least that helps is tried last. */
async function setFirst(tries: (() => Promise<void>)[]) {
  for (const attempt of tries)
    try {
      await attempt()
      return
    } catch {
      // The next asks for less.
    }
}

export function applySenderEncoding(
  sender: RTCRtpSender,
  ...[source, profile, peers]: Parameters<typeof senderEncodingFor>
) {
  const encoding = senderEncodingFor(source, profile, peers)
  const degradationPreference = source === 'screen' ? 'maintain-resolution' : 'balanced'
  return setFirst([
    () => setEncodings(sender, encoding, { degradationPreference }),
    () => setEncodings(sender, { maxBitrate: encoding.maxBitrate }),
  ])
}

/** On a poor line speech comes first. */
export const prioritizeAudioSender = (sender: RTCRtpSender) =>
  setFirst([
    () => setEncodings(sender, { maxBitrate: 64_000, priority: 'high', networkPriority: 'high' }),
    () => setEncodings(sender, { maxBitrate: 64_000, priority: 'high' }),
    () => setEncodings(sender, { maxBitrate: 64_000 }),
  ])

/** Waits less for what comes late than browsers do by themselves. */
export function applyReceiverLatencyTarget(receiver: RTCRtpReceiver) {
  const ms = receiver.track.kind === 'audio' ? 100 : 40
  if ('jitterBufferTarget' in receiver) receiver.jitterBufferTarget = ms
}
