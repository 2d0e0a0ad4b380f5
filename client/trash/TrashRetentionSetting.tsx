import { type SubmitEvent, useState } from 'react'
import { useText } from '#client/trash/copy.ts'
import { WholeNumberInput } from '#client/ui/editors/WholeNumberInput.tsx'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { retentionDays } from '#common/trash/retention.ts'

interface TrashRetentionSettingProps {
  /** What the workspace has stored. */
  days?: number
  canEdit: boolean
  onSave: (days: number) => Promise<unknown>
}

/** For how long deleted items can be restored. */
export function TrashRetentionSetting({ days, canEdit, onSave }: TrashRetentionSettingProps) {
  const t = useText()
  const stored = retentionDays(days)
  const [typed, setTyped] = useState<number | null>()
  const [isSaving, setIsSaving] = useState(false)
  const [hasFailed, setHasFailed] = useState(false)
  const wanted = typed === undefined ? stored : typed

  async function save(event: SubmitEvent) {
    event.preventDefault()
    if (!wanted || wanted === stored || isSaving) return
    setIsSaving(true)
    setHasFailed(false)
    try {
      await onSave(wanted)
      setTyped(undefined)
    } catch {
      setHasFailed(true)
    } finally {
      setIsSaving(false)
    }
  }

  return (
    <form noValidate onSubmit={event => void save(event)} className="mt-xl max-w-[440px]">
      <FormField
        label={t('Keep deleted items for (days)')}
        hint={
          <>
            {t('The workspace owner can set 1 to 365 days. The default is 30 days.')}{' '}
            {t('Applies to future deletions; existing items keep their displayed expiration dates.')}
          </>
        }
        error={hasFailed ? t('Retention could not be saved. Please try again.') : undefined}
      >
        <div className="flex items-center gap-sm">
          <WholeNumberInput
            isField
            max={365}
            className="w-[96px]"
            value={wanted}
            disabled={!canEdit || isSaving}
            aria-invalid={!wanted || undefined}
            onChange={setTyped}
          />
          {canEdit ? (
            <Button variant="secondary" busy={isSaving} disabled={!wanted || wanted === stored}>
              {isSaving ? t('Saving…') : t('Save retention')}
            </Button>
          ) : (
            <span className="flex items-center gap-xs text-muted">
              <RiridaLock size={16} />
              {t('Locked')}
            </span>
          )}
        </div>
      </FormField>
    </form>
  )
}
