import { createPicture } from '#client/calls/media/createPicture.ts'
import { readMix } from '#client/calls/media/readMix.ts'
import { currentCall } from '#client/calls/shared/currentCall.ts'

/** Safari has ways of its own. */
type Film = HTMLVideoElement & { webkitSetPresentationMode?: (mode: 'inline' | 'picture-in-picture') => void }

/**
 * Shows who speaks, or a shared screen, as a video over all other windows: for browsers that let no page float. Answers how to
 * end it; `onClosed` hears of it too when the person closes the video.
 */
export async function floatVideo(getFloor: () => string, onClosed: () => void) {
  const room = currentCall.get()?.room
  const picture = createPicture(() => readMix(getFloor()))
  const film: Film = document.createElement('video')
  Object.assign(film, { muted: true, playsInline: true, srcObject: new MediaStream([picture.track]) })
  film.className = 'call-floating-film'
  film.ariaHidden = 'true'
  document.body.append(film)

  let isClosed = false
  function close() {
    if (isClosed) return
    isClosed = true
    if (document.pictureInPictureElement === film) void document.exitPictureInPicture().catch(() => {})
    film.webkitSetPresentationMode?.('inline')
    stopFollowing()
    picture.close()
    film.remove()
    onClosed()
  }
  const stopFollowing = currentCall.subscribe(() => {
    if (currentCall.get()?.room !== room) close()
  })
  film.addEventListener('leavepictureinpicture', close)
  film.addEventListener('webkitpresentationmodechanged', () => {
    if ((film as { webkitPresentationMode?: string }).webkitPresentationMode === 'inline') close()
  })
  try {
    await film.play()
    if (document.pictureInPictureEnabled) await film.requestPictureInPicture()
    else film.webkitSetPresentationMode!('picture-in-picture')
  } catch (error) {
    close()
    throw error
  }
  return close
}
