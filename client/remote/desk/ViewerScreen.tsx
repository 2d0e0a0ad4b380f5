import { useEffect, useRef } from 'react'
import { MediaPicture, MediaSound } from '#client/calls/shared/MediaTrack.tsx'
import { useText } from '#client/remote/copy.ts'
import type { OpenDesk } from '#client/remote/desk/currentDesk.ts'
import { EndButton } from '#client/remote/desk/EndButton.tsx'
import { TouchKeyboard } from '#client/remote/desk/TouchKeyboard.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'
import { useDesktopPointer } from '#client/ui/viewport/useDesktopPointer.ts'

type Point = Pick<MouseEvent, 'clientX' | 'clientY'>

/** The screen of the other person, and with their consent their page to use. */
export function ViewerScreen({ open }: { open: OpenDesk }) {
  const t = useText()
  const { desk, session, isConnected, picture, sound, control } = open
  const name = session!.host_name
  const isGiven = control === 'given'
  const hasMouse = useDesktopPointer()
  const screen = useRef<HTMLDivElement>(null)

  useEffect(() => {
    const element = screen.current
    if (!element || !isGiven) return
    element.focus()
    const signals = new AbortController()
    const { signal } = signals
    const at = ({ clientX, clientY }: Point) => {
      const { left, top, width, height } = element.getBoundingClientRect()
      return { x: (clientX - left) / width, y: (clientY - top) / height }
    }
    let frame = 0
    element.addEventListener(
      'pointermove',
      event => {
        cancelAnimationFrame(frame)
        frame = requestAnimationFrame(() => desk.send({ type: 'pointer', ...at(event) }))
      },
      { signal },
    )
    element.addEventListener('click', event => desk.send({ type: 'click', button: event.button, ...at(event) }), {
      signal,
    })
    element.addEventListener(
      'wheel',
      event => {
        event.preventDefault()
        const { deltaX, deltaY } = event
        desk.send({ type: 'wheel', deltaX, deltaY, ...at(event) })
      },
      { signal, passive: false },
    )
    element.addEventListener(
      'keydown',
      event => {
        const { key, altKey, ctrlKey, metaKey, shiftKey } = event
        if (key === 'Tab') return // leads out of the picture
        if (!ctrlKey && !metaKey) event.preventDefault()
        event.stopPropagation()
        desk.send({ type: 'key', key, altKey, ctrlKey, metaKey, shiftKey })
      },
      { signal },
    )
    return () => {
      cancelAnimationFrame(frame)
      signals.abort()
    }
  }, [desk, isGiven, picture])

  return (
    <section className="remote-viewer" aria-label={t('Screen of {0}', name)}>
      <header className="remote-bar">
        <output className="remote-who" data-live={!!picture}>
          {!isConnected ? (
            t('Waiting for {0}…', name)
          ) : !picture ? (
            t('{0} shows nothing yet', name)
          ) : isGiven ? (
            t('You can click and type in the picture.')
          ) : control === 'denied' ? (
            t('{0} did not give you control', name)
          ) : (
            <bdi>{name}</bdi>
          )}
        </output>
        {picture && !isGiven && (
          <Button size="sm" busy={control === 'asked'} onClick={desk.askForControl}>
            {control === 'asked' ? t('Waiting for their consent…') : t('Ask for control')}
          </Button>
        )}
        {isGiven && (
          <Button variant="outline" size="sm" onClick={desk.returnControl}>
            {t('Give control back')}
          </Button>
        )}
        <EndButton open={open} />
      </header>
      {picture ? (
        <div
          ref={screen}
          className="remote-screen"
          data-used={isGiven}
          // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- what is typed there goes to the other page
          tabIndex={isGiven ? 0 : undefined}
          role={isGiven ? 'application' : undefined}
          aria-label={t('Screen of {0}', name)}
        >
          <MediaPicture track={picture} />
        </div>
      ) : (
        <ContentSkeleton variant="media" />
      )}
      {isGiven && !hasMouse && <TouchKeyboard onKey={key => desk.send({ type: 'key', key })} />}
      {sound && <MediaSound track={sound} />}
    </section>
  )
}
