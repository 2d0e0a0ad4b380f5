/** What the page hands over to be made into a film. */
export interface FilmWork {
  picture: ReadableStream<VideoFrame>
  sound?: ReadableStream<AudioData>
  videoBitsPerSecond: number
  audioBitsPerSecond: number
}
export type FilmOrder = 'pause' | 'resume' | 'stop'
export type FilmNews =
  | { type: 'begin' }
  | { type: 'piece'; piece: Blob }
  | { type: 'end' }
  | { type: 'error'; error: unknown }

interface Filming extends Pick<FilmWork, 'videoBitsPerSecond' | 'audioBitsPerSecond'> {
  /** There is a first picture. Before that nothing is recorded. */
  onBegin: () => void
  /** A second of the film, which follows on those before. */
  onPiece: (piece: Blob) => void
  /** It goes no further. What there is until then plays. */
  onError: (error: unknown) => void
}

export interface Film {
  pause: () => void
  resume: () => void
  /** Is done when the last piece is there. */
  stop: () => Promise<void>
}

/** Makes a film of a stream, piece by piece. A busy device leaves out pictures, and catches up. */
export const filmStream = (stream: MediaStream, filming: Filming): Film =>
  filmInWorker(stream, filming) ?? filmHere(stream, filming)

/** So many pieces of sound wait for a device that is busy: some seconds. */
const MOST_SOUND = 500

/** Where browsers can, the page has nothing to do with it: neither keeps the other waiting. */
function filmInWorker(
  stream: MediaStream,
  { onBegin, onPiece, onError, videoBitsPerSecond, audioBitsPerSecond }: Filming,
): Film | undefined {
  const { MediaStreamTrackProcessor: Processor, VideoEncoder, AudioEncoder } = globalThis
  if (!Processor || !VideoEncoder || !AudioEncoder) return
  const [seen, heard] = [stream.getVideoTracks()[0]!, stream.getAudioTracks()[0]]
  const work: FilmWork = {
    picture: new Processor({ track: seen }).readable,
    sound: heard && new Processor({ track: heard, maxBufferSize: MOST_SOUND }).readable,
    videoBitsPerSecond,
    audioBitsPerSecond,
  }
  const worker = new Worker(new URL('./film.worker.ts', import.meta.url), { type: 'module' })
  const ended = new Promise<void>(resolve => {
    worker.addEventListener('error', event => {
      onError(event.error ?? new Error(event.message))
      resolve()
    })
    worker.addEventListener('message', ({ data }: MessageEvent<FilmNews>) => {
      if (data.type === 'begin') onBegin()
      else if (data.type === 'piece') onPiece(data.piece)
      else if (data.type === 'error') onError(data.error)
      else resolve()
    })
  })
  worker.postMessage(work, [work.picture, ...(work.sound ? [work.sound] : [])])
  const order = (order: FilmOrder) => worker.postMessage(order)
  return {
    pause: () => order('pause'),
    resume: () => order('resume'),
    async stop() {
      order('stop')
      await ended
      worker.terminate()
    },
  }
}

/** What players everywhere understand comes first. Without any of these the browser takes its own. */
const types = ['video/webm;codecs=vp8,opus', 'video/webm', 'video/webm;codecs=vp9,opus']

function filmHere(stream: MediaStream, { onBegin, onPiece, onError, ...bits }: Filming): Film {
  const mimeType = types.find(type => MediaRecorder.isTypeSupported(type))
  const recorder = new MediaRecorder(stream, { ...bits, mimeType })
  recorder.addEventListener('start', onBegin, { once: true })
  recorder.addEventListener('error', event => onError((event as ErrorEvent).error ?? event))
  recorder.addEventListener('dataavailable', ({ data }) => data.size && onPiece(data))
  recorder.start(1_000)
  return {
    pause: () => recorder.pause(),
    resume: () => recorder.resume(),
    async stop() {
      if (recorder.state === 'inactive') return
      const stopped = new Promise(resolve => recorder.addEventListener('stop', resolve, { once: true }))
      recorder.stop()
      await stopped
    },
  }
}
