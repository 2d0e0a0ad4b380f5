import './composer.css'
import { useEffect, useEffectEvent, useState } from 'react'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import type { DraftKeeper } from '#client/email/compose/draftKeeper.ts'
import { openDraft } from '#client/email/compose/openDraft.ts'
import { Writing } from '#client/email/compose/Writing.tsx'
import type { Composing } from '#client/email/shared/openCompose.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'

interface ComposerProps extends Composing {
  onClose: () => void
}

/** Writes a mail: a new one, an answer, one that is passed on, or a saved draft. */
export default function MailboxCorrespondenceComposer({ onClose, ...asked }: ComposerProps) {
  const [attempt, setAttempt] = useState(1)
  const [{ keeper, problem }, setOpened] = useState<{ keeper?: DraftKeeper; problem?: unknown }>({})
  const open = useEffectEvent(() => {
    openDraft(asked).then(
      keeper => setOpened({ keeper }),
      (problem: unknown) => setOpened({ problem }),
    )
  })
  useEffect(() => open(), [attempt])
  useEffect(() => () => keeper?.close(), [keeper])

  if (keeper) return <Writing keeper={keeper} isAnswer={!!asked.reply} onClose={onClose} />
  return (
    <div className="mail-reader mail-composer">
      {problem ? (
        <Notice
          tone="danger"
          onRetry={() => {
            setOpened({})
            setAttempt(attempt + 1)
          }}
        >
          {localizeUiError(problem)}
        </Notice>
      ) : (
        <div className="mail-waits" aria-busy>
          <Skeleton className="h-8 w-2/3" />
          <Skeleton className="h-6 w-1/2" />
          <Skeleton className="h-40" />
        </div>
      )}
    </div>
  )
}
