import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { announceCases } from '#client/support/data.ts'
import { useText } from '#client/support/staff/copy.ts'
import { announceTask, changeSupportCategory, previewSupportCategory } from '#client/support/staff/data.ts'
import { firstStageOf, SupportCategoryMovePreview } from '#client/support/staff/SupportCategoryMovePreview.tsx'
import { useCodeLabel } from '#client/support/useCodeLabel.ts'
import { useRunner } from '#client/support/useRunner.ts'
import { ReviewDialog } from '#client/ui/feedback/ReviewDialog.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { RiridaToolbar } from '#client/ui/kit/RiridaToolbar.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import type { SupportCategoryDefinition } from '#common/support/categories.ts'
import type { SupportCategoryPreview, SupportTicketRow } from '#common/support/tickets.ts'

interface SupportBatchCategoryChangeProps {
  selected: readonly SupportTicketRow[]
  definitions: readonly SupportCategoryDefinition[]
  /** Nothing is chosen any more. */
  onDone: () => void
}

/** Moves several cases to another category at once. */
export function SupportBatchCategoryChange({ selected, definitions, onDone }: SupportBatchCategoryChangeProps) {
  const t = useText()
  const { categoryName } = useCodeLabel()
  const [destination, setDestination] = useState('')
  const [previews, setPreviews] = useState<SupportCategoryPreview[]>()
  const [stages, setStages] = useState<Record<string, string>>({})
  const request = useRequest('SUPPORT_MOVE')
  const { run, busy, error } = useRunner(() => {})
  const isThere = selected.some(({ category }) => category === destination)
  const choices = definitions.filter(({ id, retired }) => !retired && !selected.some(({ category }) => category === id))

  const review = () =>
    run(async () => {
      const { items } = await previewSupportCategory({ case_ids: selected.map(({ id }) => id), category: destination })
      setPreviews(items)
      setStages(Object.fromEntries(items.map(item => [item.id, firstStageOf(item)])))
    })
  const move = () =>
    run(async () => {
      const items = previews!.map(({ id, revision }) => ({ id, revision, stage: stages[id]! }))
      const wanted = { category: destination, items }
      await request.send(changeSupportCategory, wanted)
      announceTask()
      announceCases()
      onDone()
    })
  return (
    <>
      <RiridaToolbar>
        <span>{t('Tickets selected · {0}', selected.length)}</span>
        <Select value={isThere ? '' : destination} onValueChange={setDestination} disabled={busy}>
          <SelectTrigger aria-label={t('Destination category')} className="w-[220px]">
            <SelectValue placeholder={t('Destination category')} />
          </SelectTrigger>
          <SelectContent>
            {choices.map(({ id }) => (
              <SelectItem key={id} value={id}>
                {categoryName(id, definitions)}
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
        <Button
          disabled={selected.length < 2 || !destination || isThere}
          busy={busy && !previews}
          onClick={() => void review()}
        >
          {t('Review selected tickets')}
        </Button>
        <Button variant="ghost" disabled={busy} onClick={onDone}>
          {t('Cancel')}
        </Button>
      </RiridaToolbar>
      {!previews && <ErrorNotice error={error} />}
      {previews && (
        <ReviewDialog
          open
          onOpenChange={isOpen => isOpen || busy || setPreviews(undefined)}
          title={t('Review category changes')}
          description={t('Review the new status and access changes for each ticket.')}
          footer={
            <>
              <Button variant="ghost" disabled={busy} onClick={() => setPreviews(undefined)}>
                {t('Cancel')}
              </Button>
              <Button busy={busy} disabled={previews.some(({ id }) => !stages[id])} onClick={() => void move()}>
                {t('Move selected tickets')}
              </Button>
            </>
          }
        >
          {previews.map(preview => (
            <section key={preview.id} className="border-b border-grid py-md">
              <h3 className="mb-sm font-medium">
                <bdi>{preview.title}</bdi>
              </h3>
              <SupportCategoryMovePreview
                preview={preview}
                definitions={definitions}
                stage={stages[preview.id] ?? ''}
                setStage={stage => setStages({ ...stages, [preview.id]: stage })}
                busy={busy}
              />
            </section>
          ))}
          <ErrorNotice error={error} />
        </ReviewDialog>
      )}
    </>
  )
}
