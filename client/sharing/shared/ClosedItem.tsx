import type { ReactNode } from 'react'
import { useText } from '#client/sharing/copy.ts'
import { AccessRequest } from '#client/sharing/shared/AccessRequest.tsx'
import { useAccessRequest } from '#client/sharing/shared/useAccessRequest.ts'
import { useItemElsewhere } from '#client/sharing/shared/useItemElsewhere.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { LockedDrawing } from '#client/ui/kit/troubleDrawings.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import type { SharedKind } from '#common/sharing/functions.ts'

interface ClosedItemProps {
  kind: SharedKind
  /** Missing where the address names none. */
  id?: string | null
  /** Such as "This list is not here". */
  title: string
  /** A way on. */
  back: ReactNode
}

/** The page of an item that is gone, or that the person may not see: nobody learns which it is, but can ask for access. */
export function ClosedItem({ kind, id, title, back }: ClosedItemProps) {
  const t = useText()
  const isReady = useAccessRequest(id, 'VIEW').request?.status === 'ONCE'
  if (useItemElsewhere(kind, id)) return <WaitingRows className="h-row" />
  return (
    <AppEmptyState
      illustration={!isReady && <LockedDrawing />}
      title={isReady ? t('You have been let in') : title}
      description={!isReady && id && t('It was deleted, or you may not see it any more.')}
      action={
        <div className="grid justify-items-center gap-lg">
          {id && <AccessRequest kind={kind} id={id} />}
          {back}
        </div>
      }
    />
  )
}
