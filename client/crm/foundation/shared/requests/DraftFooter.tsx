import { useText } from '#client/crm/foundation/shared/requests/copy.ts'
import { GovernanceStatus } from '#client/crm/foundation/shared/requests/GovernanceStatus.tsx'
import type { useCrmDraft } from '#client/crm/foundation/shared/requests/useCrmDraft.ts'
import { Button } from '#client/ui/kit/Button.tsx'

interface DraftFooterProps {
  draft: Pick<ReturnType<typeof useCrmDraft>, 'problem' | 'request' | 'isLocked'>
  saveLabel?: string
  /** False while something is missing. */
  canSave?: boolean
  /** Leaves the form. What was typed stays. */
  onClose?: () => void
  closeLabel?: string
}

/**
 * Ends a form that stands on a page: `<form onSubmit={…}><fieldset disabled={draft.isLocked} …/><DraftFooter draft={draft} /></form>`.
 * Its button submits.
 */
export function DraftFooter({ draft, saveLabel, canSave = true, onClose, closeLabel }: DraftFooterProps) {
  const t = useText()
  const { isSending, open } = draft.request
  return (
    <>
      <GovernanceStatus write={draft} />
      {!open && (
        <div className="flex flex-wrap justify-end gap-sm">
          {onClose && (
            <Button type="button" variant="ghost" disabled={isSending} onClick={onClose}>
              {closeLabel ?? t('Close and keep draft')}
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
