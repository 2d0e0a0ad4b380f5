/** How loud somebody is right now, from 0 to 1. */
interface Speaking {
  isSpeaking: boolean
  level: number
}

const TICK_MS = 160
const HOLD_MS = 280
const VOICE = 0.022

let shared: AudioContext | undefined
let users = 0

/** Listens to a track without playing it. */
function createMeter(track: MediaStreamTrack) {
  shared ??= new AudioContext()
  users++
  const context = shared
  const analyser = new AnalyserNode(context, { fftSize: 512, smoothingTimeConstant: 0.72 })
  const source = context.createMediaStreamSource(new MediaStream([track]))
  source.connect(analyser)
  const samples = new Uint8Array(analyser.fftSize)
  let heardAt = -Infinity
  return {
    track,
    measure(now: number): Speaking {
      if (context.state !== 'running') void context.resume().catch(() => {}) // not before the person has touched the page
      analyser.getByteTimeDomainData(samples)
      const loudness = Math.sqrt(samples.reduce((sum, sample) => sum + ((sample - 128) / 128) ** 2, 0) / samples.length)
      if (loudness >= VOICE) heardAt = now
      const isSpeaking = now - heardAt < HOLD_MS
      const level = isSpeaking ? Math.min(1, Math.max(0.18, (loudness - 0.01) / 0.11)) : 0
      return { isSpeaking, level: Math.round(level * 10) / 10 }
    },
    dispose() {
      source.disconnect()
      users--
      if (users || !shared) return
      void shared.close()
      shared = undefined
    },
  }
}

interface Floor {
  /** Who has the floor. */
  id: string
  candidate: string
  candidateSince: number
  switchedAt: number
}

/** Gives the floor to whoever speaks loudest for a while, so that the picture does not jump at every cough. */
function nextActiveSpeaker(
  before: Floor | undefined,
  samples: (Speaking & { id: string })[],
  ids: string[],
  now: number,
): Floor {
  const id = before && ids.includes(before.id) ? before.id : (ids[0] ?? '')
  const loudest = samples
    .filter(({ isSpeaking }) => isSpeaking)
    .reduce<Speaking & { id: string }>((best, each) => (each.level > best.level ? each : best), {
      id: '',
      isSpeaking: false,
      level: 0,
    })
  const next = { id, candidate: '', candidateSince: now, switchedAt: before?.switchedAt ?? -Infinity }
  const current = samples.find(each => each.id === id)
  if (!loudest.id || loudest.id === id || (current?.isSpeaking && loudest.level - current.level < 0.199)) return next
  if (loudest.id !== before?.candidate) return { ...next, candidate: loudest.id }
  if (now - before.candidateSince < 480 || now - next.switchedAt < 900)
    return { ...next, candidate: loudest.id, candidateSince: before.candidateSince }
  return { ...next, id: loudest.id, switchedAt: now }
}

export interface Speakers {
  /** Those who speak, by id. */
  speaking: ReadonlySet<string>
  floor: string
}

/**
 * Knows who of some people speaks. `read` says what is heard of each of them, and `isNeeded` whether anybody wants to know: while
 * the page is hidden nobody does.
 */
export function followSpeakers(
  read: () => { id: string; track: MediaStreamTrack | null }[],
  show: (speakers: Speakers) => void,
  isNeeded = () => !document.hidden,
) {
  const meters = new Map<string, ReturnType<typeof createMeter>>()
  let floor: Floor | undefined
  let last = ''
  const drop = (id: string) => {
    meters.get(id)?.dispose()
    meters.delete(id)
  }
  const timer = setInterval(() => {
    if (!isNeeded()) return
    const people = read()
    const now = performance.now()
    for (const id of meters.keys()) if (!people.some(each => each.id === id && each.track)) drop(id)
    const samples = people.flatMap(({ id, track }) => {
      if (!track) return []
      if (meters.get(id)?.track !== track) {
        drop(id)
        meters.set(id, createMeter(track))
      }
      return { id, ...meters.get(id)!.measure(now) }
    })
    const ids = people.map(({ id }) => id)
    floor = nextActiveSpeaker(floor, samples, ids, now)
    const speaking = new Set(samples.flatMap(({ id, isSpeaking }) => (isSpeaking ? id : [])))
    const next = [floor.id, ...speaking].join('\n')
    if (next !== last) show({ speaking, floor: floor.id })
    last = next
  }, TICK_MS)
  return () => {
    clearInterval(timer)
    for (const id of meters.keys()) drop(id)
  }
}
