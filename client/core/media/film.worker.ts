import {
  AppendOnlyStreamTarget,
  AudioSample,
  AudioSampleSource,
  Output,
  Quality,
  VideoSample,
  VideoSampleSource,
  WebMOutputFormat,
} from 'mediabunny'
import type { FilmNews, FilmOrder, FilmWork } from '#client/core/media/filmStream.ts'
import {
  pauseRunClock,
  resumeRunClock,
  type RunClock,
  runElapsedMs,
  startRunClock,
} from '#client/core/media/runClock.ts'

/** A tab that closes loses at most the last piece. */
const PIECE_MS = 1_000
/** People cut a film at its whole pictures, and so often there is one, also while nothing moves. */
const WHOLE_SECONDS = 1

const tell = (news: FilmNews) => postMessage(news)
const fail = (error: unknown) => tell({ type: 'error', error })

function film({ picture, sound, videoBitsPerSecond, audioBitsPerSecond }: FilmWork) {
  let clock: RunClock | undefined
  const seconds = () => runElapsedMs(clock!) / 1000
  const isRunning = () => !!clock && clock.pausedAt === null
  const ending = new AbortController()
  const { signal } = ending

  let written: Uint8Array<ArrayBuffer>[] = []
  const target = new WritableStream<Uint8Array>({
    write: data => void written.push(data.slice()), // it is written over
  })
  const output = new Output({
    format: new WebMOutputFormat({ appendOnly: true }),
    target: new AppendOnlyStreamTarget(target),
  })
  const pictures = new VideoSampleSource({
    codec: 'vp8',
    quality: new Quality({ bitrate: videoBitsPerSecond }),
    latencyMode: 'realtime',
    keyFrameInterval: WHOLE_SECONDS,
    sizeChangeBehavior: 'contain',
  })
  output.addVideoTrack(pictures)
  const voices = new AudioSampleSource({ codec: 'opus', quality: new Quality({ bitrate: audioBitsPerSecond }) })
  if (sound) output.addAudioTrack(voices)

  let latest: VideoFrame | undefined
  let lastAt = -1
  let adding: Promise<void> | undefined
  /** A device that falls behind leaves pictures out, and never the sound. */
  function addLatest() {
    if (adding || !latest) return
    lastAt = Math.max(seconds(), lastAt + 0.001)
    const sample = new VideoSample(latest.clone(), { timestamp: lastAt })
    adding = pictures
      .add(sample)
      .catch(fail)
      .finally(() => {
        sample.close()
        adding = undefined
      })
  }
  function begin() {
    clock = startRunClock()
    tell({ type: 'begin' })
  }
  const seen = picture.pipeTo(
    new WritableStream({
      write(frame) {
        latest?.close()
        latest = frame
        if (!clock) begin()
        if (isRunning()) addLatest()
      },
    }),
    { signal },
  )

  // Sound says when it was heard, by a clock of its own that may begin anew. The least delay ever seen is that of the line alone.
  let delay = Infinity
  let saidAt = 0
  let heardAt = 0
  const heard = sound?.pipeTo(
    new WritableStream({
      async write(data) {
        const sample = new AudioSample(data)
        const now = performance.now() / 1000
        if (sample.timestamp < saidAt) delay = Infinity
        saidAt = sample.timestamp
        delay = Math.min(delay, now - saidAt)
        const at = isRunning() ? seconds() - now + saidAt + delay : -1
        // Nobody is heard before the first picture, or in a pause, though that may arrive later.
        if (at >= heardAt) {
          heardAt = at
          sample.setTimestamp(at)
          await voices.add(sample)
        }
        sample.close()
      },
    }),
    { signal },
  )
  for (const stream of [seen, heard]) stream?.catch(error => signal.aborted || fail(error))

  function sendPiece() {
    if (written.length) tell({ type: 'piece', piece: new Blob(written) })
    written = []
  }
  const timer = setInterval(() => {
    if (!clock) return // without a picture there is only the head of a film, which nobody can play
    if (isRunning() && seconds() - lastAt >= WHOLE_SECONDS) addLatest()
    sendPiece()
  }, PIECE_MS)
  const started = output.start()

  return {
    pause: () => void (clock &&= pauseRunClock(clock)),
    resume: () => void (clock &&= resumeRunClock(clock)),
    async stop() {
      clearInterval(timer)
      const wasRunning = isRunning()
      if (clock) clock = pauseRunClock(clock)
      ending.abort()
      await Promise.allSettled([started, seen, heard, adding])
      // A film is as long as its pictures.
      if (wasRunning) addLatest()
      await adding
      latest?.close()
      if (clock) await output.finalize().catch(fail)
      if (clock) sendPiece()
      tell({ type: 'end' })
    },
  }
}

let running: ReturnType<typeof film> | undefined
addEventListener('message', ({ data }: MessageEvent<FilmWork | FilmOrder>) => {
  if (typeof data === 'object') running = film(data)
  else Promise.resolve(running?.[data]()).catch(fail)
})
