import { startClock } from '#client/core/media/startClock.ts'
import { initialsOf } from '#client/ui/icons/entities/initialsOf.ts'

interface MixedPerson {
  id: string
  name: string
  camera: MediaStreamTrack | null
  audio: MediaStreamTrack | null
}
export interface Mix {
  people: readonly MixedPerson[]
  screen: MediaStreamTrack | null
  /** Who speaks. */
  floor: string
}

const [WIDTH, HEIGHT, FRAME_RATE] = [1280, 720, 15]
const GROUND = '#15171a'

/** What stands in the picture: a shared screen with whoever speaks in its corner, or they alone. */
function chooseComposition({ people, screen, floor }: Mix) {
  const speaker =
    people.find(({ id }) => id === floor) ??
    people.find(({ camera }) => camera) ??
    (people[0] as MixedPerson | undefined)
  return { screen, speaker: screen && !speaker?.camera ? undefined : speaker }
}

/** Lets go of what belongs to tracks that are gone. */
export function keepOnly<Used>(
  all: Map<MediaStreamTrack, Used>,
  wanted: readonly unknown[],
  end: (used: Used) => void,
) {
  for (const [track, used] of all) {
    if (wanted.includes(track)) continue
    end(used)
    all.delete(track)
  }
}

/** Makes one moving picture of a call. `read` says what there is to see right now, and is asked for each frame. */
export function createPicture(read: () => Mix) {
  const canvas = document.createElement('canvas')
  Object.assign(canvas, { width: WIDTH, height: HEIGHT })
  const paint = canvas.getContext('2d', { alpha: false })!
  const films = new Map<MediaStreamTrack, HTMLVideoElement>()

  function filmOf(track: MediaStreamTrack) {
    const known = films.get(track)
    if (known) return known
    const film = document.createElement('video')
    Object.assign(film, { muted: true, playsInline: true, srcObject: new MediaStream([track]) })
    void film.play().catch(() => {})
    films.set(track, film)
    return film
  }

  function draw(track: MediaStreamTrack | null, name: string, [x, y, width, height]: number[], fits: boolean) {
    const film = track && filmOf(track)
    paint.save()
    paint.beginPath()
    paint.rect(x!, y!, width!, height!)
    paint.clip()
    paint.fillStyle = GROUND
    paint.fillRect(x!, y!, width!, height!)
    if (film && film.readyState >= 2 && film.videoWidth) {
      const [across, down] = [width! / film.videoWidth, height! / film.videoHeight]
      const scale = fits ? Math.min(across, down) : Math.max(across, down)
      const [w, h] = [film.videoWidth * scale, film.videoHeight * scale]
      paint.drawImage(film, x! + (width! - w) / 2, y! + (height! - h) / 2, w, h)
    } else if (name) {
      paint.fillStyle = '#fff'
      paint.textAlign = 'center'
      paint.font = `bold ${Math.round(height! / 5)}px sans-serif`
      paint.fillText(initialsOf(name), x! + width! / 2, y! + height! / 2 + height! / 14)
    }
    if (name) {
      paint.font = '600 20px sans-serif'
      paint.textAlign = 'left'
      const text = name.slice(0, 44)
      paint.fillStyle = 'rgba(21, 23, 26, 0.7)'
      paint.fillRect(x! + 12, y! + height! - 44, paint.measureText(text).width + 24, 32)
      paint.fillStyle = '#fff'
      paint.fillText(text, x! + 24, y! + height! - 21)
    }
    paint.restore()
  }

  function step() {
    const { screen, speaker } = chooseComposition(read())
    keepOnly(films, [screen, speaker?.camera], film => (film.srcObject = null))
    if (!screen) return draw(speaker?.camera ?? null, speaker?.name ?? 'Ririda', [0, 0, WIDTH, HEIGHT], false)
    draw(screen, '', [0, 0, WIDTH, HEIGHT], true)
    const [width, height, margin] = [314, 177, 28]
    if (speaker)
      draw(speaker.camera, speaker.name, [WIDTH - width - margin, HEIGHT - height - margin, width, height], false)
  }

  const stopClock = startClock(FRAME_RATE, step)
  step()
  const track = canvas.captureStream(FRAME_RATE).getVideoTracks()[0]!
  return {
    track,
    close() {
      stopClock()
      keepOnly(films, [], film => (film.srcObject = null))
      track.stop()
    },
  }
}
