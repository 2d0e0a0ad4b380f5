/*
 * Fills the page for a person without an open workspace. It calls reload again and again, so that
 * a new invitation or a reactivated workspace is noticed without their doing anything. Meanwhile
 * it asks for suspended workspaces, and that answer chooses the title, the description, the
 * drawing and whether help is offered.
 */
import { useEffect } from 'react'
import { Link } from 'react-router'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { getSuspendedWorkspaces } from '#client/core/session/suspendedWorkspaces.ts'
import { useText } from '#client/shell/frame/copy.ts'
import { openNewWorkspace } from '#client/shell/shared/openNewWorkspace.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { Slot } from '#client/ui/frame/Slot.tsx'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptySpacesDrawing } from '#client/ui/kit/drawings.tsx'
import { LockedDrawing } from '#client/ui/kit/troubleDrawings.tsx'

/** How often to look for an invitation: the server tells news of workspaces, and the person is in none. */
const LOOK_MS = 15_000

/**
 * Defined outside the component, so that useAnswer is handed the same function on every render.
 */
const readSuspended = () => getSuspendedWorkspaces({})

/** For somebody who belongs to nothing yet, or whose workspace is closed: they can begin by themselves, or be invited. */
export default function NoWorkspace({ reload }: { reload: () => void }) {
  const t = useText()
  const { user } = useShellContext()!
  // The effect starts over whenever reload is a different function. A caller that passed a new one
  // more often than every 15 seconds would keep the timer from ever firing.
  useEffect(() => {
    // A hidden tab asks for nothing. The check also matters for visibilitychange, which fires on
    // hiding as well as on showing; coming back looks at once instead of waiting for the next
    // tick.
    const look = () => document.hidden || reload()
    const timer = setInterval(look, LOOK_MS)
    document.addEventListener('visibilitychange', look)
    return () => {
      clearInterval(timer)
      document.removeEventListener('visibilitychange', look)
    }
  }, [reload])
  const { answer: suspended, isLoading } = useAnswer(readSuspended)
  // Waits for the answer, or somebody with a suspended workspace would first read that they are in
  // none.
  if (isLoading) return null
  // No answer and an empty list both lead to the second set of words.
  const words = suspended?.length
    ? {
        title: t('{0} is suspended', suspended.map(({ name }) => name).join(' · ')),
        description: (
          <>
            {suspended.map(({ id, reason }) => (
              <bdi key={id} className="block whitespace-pre-line">
                {reason}
              </bdi>
            ))}
            {t('Nothing in it is lost. It opens here by itself when it is reactivated.')}
          </>
        ),
      }
    : {
        title: t('You are in no workspace yet'),
        description: t('Begin with one of your own, or ask whoever runs yours to invite {0}.', user.email),
      }
  return (
    <>
      <Slot name="NoWorkspace" with={{}} />
      <AppEmptyState
        illustration={suspended?.length ? <LockedDrawing /> : <EmptySpacesDrawing />}
        {...words}
        action={
          <>
            <Button onClick={() => openNewWorkspace()}>{t('New workspace')}</Button>
            {!!suspended?.length && hasPage('Support') && (
              <Button variant="secondary" asChild>
                <Link to={createPageUrl('Support')}>{t('Get help')}</Link>
              </Button>
            )}
          </>
        }
      />
    </>
  )
}
