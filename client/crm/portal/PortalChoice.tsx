/*
 * Finds the way for somebody whose address names no workspace. It reads their portals and goes
 * straight to the only one, to the start page if there is none, or offers a list.
 */
import { Navigate } from 'react-router'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { listOwnPortals } from '#client/crm/portal/data.ts'
import { PortalFrame } from '#client/crm/portal/PortalFrame.tsx'
import { pathOfPortal, PortalList } from '#client/crm/portal/PortalList.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { PageLoader } from '#client/ui/loaders/PageLoader.tsx'

const read = () => listOwnPortals({})

/** The address names no workspace: mostly there is just one whose customer somebody is. */
export function PortalChoice() {
  const { answer, error, reload } = useAnswer(read)
  if (!answer) return error ? <ErrorNotice error={error} onRetry={reload} /> : <PageLoader fullscreen />
  const [first, ...others] = answer
  // Replaces the history entry, so that going back does not land here and lead forward again.
  if (!others.length) return <Navigate replace to={first ? pathOfPortal(first) : '/'} />
  return (
    <PortalFrame joined={[]} choose={() => {}}>
      <PortalList portals={answer} />
    </PortalFrame>
  )
}
