/*
 * Takes a journal page from a file, has it reviewed and, once the review is ticked, sends it to be
 * applied again. The order is fixed: `readJournalFile` gives the bundle, `reviewRestore` a review
 * with its hash, and `reapplyErasures` needs both bundle and hash. What is known of the page sits
 * together in `chosen`, so another file drops the earlier review and error in one step.
 */
import { useRef, useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { expectFileDialog } from '#client/crm/foundation/shared/followLeaving.ts'
import { useText } from '#client/crm/lifecycle/copy.ts'
import { readJournalFile, reapplyErasures, reviewRestore } from '#client/crm/lifecycle/data.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { useReview } from '#client/ui/requests/useReview.ts'
import type { JournalBundle, RestoreReview } from '#common/crm/lifecycle/functions.ts'

/**
 * Grows in stages: a name and perhaps a bundle after choosing, then either a review or an error
 * after looking, not both.
 */
interface Chosen {
  name: string
  /** Missing if the file can be no page of a journal. */
  bundle?: JournalBundle
  review?: RestoreReview
  error?: unknown
}

/** Erases again whom one page of the journal names. */
export function JournalReapplyDialog({ onClose }: { onClose: () => void }) {
  const t = useText()
  const request = useRequest('LIFECYCLE_REAPPLY')
  const input = useRef<HTMLInputElement>(null)
  const [chosen, setChosen] = useState<Chosen>()
  const [isBusy, setIsBusy] = useState(false)
  const { bundle, review, error } = chosen ?? {}
  const [isReviewed, setIsReviewed] = useReview(review?.reviewHash)

  // Has the page's bundle reviewed and stores the outcome beside it. The page must have a bundle,
  // which the button ensures by being disabled without one.
  async function lookAt(page: Chosen) {
    setIsBusy(true)
    // Success and failure both become an object with one key, so a refusal does not throw and the
    // busy state still ends.
    const found = await reviewRestore({ bundle: page.bundle! }).then(
      review => ({ review }),
      (error: unknown) => ({ error }),
    )
    // Another file may have been chosen during the wait. Bundles are compared by identity: if page
    // B has replaced page A, the late answer for A is dropped, so that A's review cannot stand
    // beside B's bundle.
    setChosen(now => (now?.bundle === page.bundle ? { name: page.name, bundle: page.bundle, ...found } : now))
    setIsBusy(false)
  }
  // `save` may assert bundle, review and name because `canSave` requires a review, and a review is
  // stored only together with the other two.
  return (
    <FormDialog
      title={t('Reapply retained erasure journal')}
      description={t(
        'An operator must configure the independently retained latest journal anchor first. Apply every original page in order.',
      )}
      saveLabel={t('Reapply reviewed erasures')}
      tone="danger"
      canSave={isReviewed && !!review && !isBusy}
      request={request}
      save={() => request.send(reapplyErasures, { bundle: bundle!, reviewHash: review!.reviewHash }, chosen!.name)}
      onClose={onClose}
    >
      <div className="flex flex-wrap items-center gap-md">
        <Button
          type="button"
          variant="outline"
          onClick={() => {
            // Comes before the click, since the click is what opens the file dialog.
            expectFileDialog()
            input.current?.click()
          }}
        >
          {t('Choose a file')}
        </Button>
        <bdi className="text-muted">{chosen?.name ?? t('Signed original journal page')}</bdi>
        <input
          ref={input}
          type="file"
          hidden
          aria-label={t('Signed original journal page')}
          accept="application/json,.json"
          onChange={async ({ target }) => {
            // With no file in the list `file` is undefined, and `chosen` stays as it was.
            const [file] = target.files ?? []
            const bundle = await readJournalFile(file)
            target.value = '' // so that the same file can be chosen again
            // A new object without `review` or `error`, so a new page has to be reviewed before it
            // can be sent. If no bundle came out of the file, its name still shows, together with
            // the notice about an invalid page.
            if (file) setChosen({ name: file.name, bundle })
          }}
        />
      </div>
      {chosen && !bundle && <Notice tone="danger">{t('Select a valid bounded signed journal page.')}</Notice>}
      <ErrorNotice error={error} />
      {review ? (
        <>
          <p>
            {t('Reapplies through original sequence: {0}', review.throughSequence)}
            <br />
            {review.complete
              ? t('This is the final page of the configured retained checkpoint.')
              : t('More original pages are required after this page.')}
          </p>
          <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
            {t('I reviewed this original signed restore page')}
          </Checkbox>
        </>
      ) : (
        <Button type="button" variant="outline" busy={isBusy} disabled={!bundle} onClick={() => void lookAt(chosen!)}>
          {t('Review restore reapplication')}
        </Button>
      )}
    </FormDialog>
  )
}
