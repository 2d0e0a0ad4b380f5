import { Button } from '#client/ui/kit/Button.tsx'
import { useText } from '#client/ui/requests/copy.ts'
import { GovernanceStatus } from '#client/ui/requests/GovernanceStatus.tsx'
import type { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'

interface DraftFooterProps {
  draft: Pick<ReturnType<typeof useCrmDraft>, 'problem' | 'request' | 'isLocked' | 'isChanged' | 'discard'>
  saveLabel?: string
  /** False while something is missing. */
  canSave?: boolean
}

/**
 * Ends a form that stands on a page: `<form onSubmit={…}><fieldset disabled={draft.isLocked} …/><DraftFooter draft={draft} /></form>`.
 * Its button submits.
 */
export function DraftFooter({ draft, saveLabel, canSave = true }: DraftFooterProps) {
  const t = useText()
  const { isSending, open } = draft.request
  return (
    <>
      <GovernanceStatus write={draft} />
      {!open && (
        <div className="flex flex-wrap justify-end gap-sm">
          {draft.isChanged && (
            <Button type="button" variant="ghost" disabled={isSending} onClick={() => draft.discard()}>
              {t('Discard draft')}
            </Button>
          )}
          <Button busy={isSending} disabled={!canSave}>
            {saveLabel ?? t('Save')}
          </Button>
        </div>
      )}
    </>
  )
}
