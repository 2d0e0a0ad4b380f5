import { type ReactNode, useState } from 'react'
import type { CallControls } from '#client/core/data/serverFunctions.ts'
import type { RequestName } from '#client/core/requests/openRequests.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/crm/accounting/copy.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'

interface ReviewedDialogProps<Asked extends object, Review extends { reviewHash: string }> {
  title: string
  description: string
  /** What the button says that shows what would change. */
  reviewLabel: string
  saveLabel?: string
  /** What people call what is changed. */
  name?: string
  /** Missing while something has to be chosen. Whatever changes in it is to be looked at again. */
  asked?: Asked
  read: (asked: Asked & CallControls) => Promise<Review>
  change: (asked: Asked & { reviewHash: string; __request: RequestName }) => Promise<unknown>
  /** What people look at before they confirm it. */
  draw: (review: Review) => ReactNode
  onClose: () => void
  children?: ReactNode
}

/** Shows what a change comes to, and saves just that once somebody has confirmed it. */
export function ReviewedDialog<Asked extends object, Review extends { reviewHash: string }>(
  props: ReviewedDialogProps<Asked, Review>,
) {
  const { title, description, reviewLabel, saveLabel, name, asked, read, change, draw, onClose, children } = props
  const t = useText()
  const request = useRequest('ACCOUNTING')
  const [seen, setSeen] = useState<{ of: string; review: Review; isConfirmed?: boolean }>()
  const current = seen?.of === JSON.stringify(asked) ? seen : undefined
  async function save() {
    if (current) {
      // Whatever the answer, it is looked at again before the next attempt.
      setSeen(undefined)
      return request.send(change, { ...asked!, reviewHash: current.review.reviewHash }, name)
    }
    setSeen({ of: JSON.stringify(asked), review: await read({ ...asked!, __fresh: true }) })
    return false
  }
  return (
    <FormDialog
      title={title}
      description={description}
      saveLabel={current ? (saveLabel ?? t('Save reviewed change')) : reviewLabel}
      canSave={!!asked && (!current || !!current.isConfirmed)}
      className="md:w-[600px]"
      request={request}
      save={save}
      onClose={onClose}
    >
      {children}
      {current && (
        <>
          {draw(current.review)}
          <Checkbox
            checked={!!current.isConfirmed}
            onCheckedChange={isConfirmed => setSeen({ ...current, isConfirmed })}
          >
            {t('I reviewed this complete original source and exact association or change.')}
          </Checkbox>
        </>
      )}
    </FormDialog>
  )
}
