/*
 * Shows warnings about the erasure journal, exports it page by page and opens the dialog that
 * applies a page again. `state` comes from the parent and drives the warnings, while the place
 * that exporting has reached is kept here. That place goes when the component unmounts, and
 * exporting then begins at the start.
 */
import { useState } from 'react'
import { useText } from '#client/crm/lifecycle/copy.ts'
import { exportErasureJournalPage, type JournalPlace } from '#client/crm/lifecycle/data.ts'
import { JournalReapplyDialog } from '#client/crm/lifecycle/JournalReapplyDialog.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import type { JournalState } from '#common/crm/lifecycle/functions.ts'

/** By this, whoever was erased stays so after an older backup has come back. */
export function ErasureJournal({ state }: { state: JournalState | undefined }) {
  const t = useText()
  // Undefined asks for the first page. What one export returns is the place given to the next, and
  // the button's label follows it.
  const [place, setPlace] = useState<JournalPlace>()
  const [isExporting, setIsExporting] = useState(false)
  const [problem, setProblem] = useState<unknown>()
  const [isReapplying, setIsReapplying] = useState(false)

  // Exports the page at `place` and moves on only when that succeeds. After a failure `place` is
  // unchanged, so pressing the button again tries the same page.
  async function exportPage() {
    setIsExporting(true)
    setProblem(undefined)
    try {
      setPlace(await exportErasureJournalPage(place))
    } catch (error) {
      setProblem(error)
    }
    // Reached after a failure too, as the catch does not throw again; otherwise the button would
    // stay busy.
    setIsExporting(false)
  }
  // Neither warning shows while `state` is undefined, so an unread journal is not reported as
  // unanchored.
  return (
    <section className="grid justify-items-start gap-md">
      <SectionHeader title={t('Erasure journal')} />
      <p className="text-muted">
        {t('Export it after each erasure, and keep it apart from your backups. Apply it again after a restore.')}
      </p>
      {state && !state.isAnchored && (
        <Notice>
          {t('The server keeps no head of this journal, so nothing can be applied again: ERASURE_ANCHORS is not set.')}
        </Notice>
      )}
      {state?.isBehind && (
        <Notice tone="danger">
          {t('This database is older than the journal: erased customers may be back. Apply the journal again.')}
        </Notice>
      )}
      <div className="flex flex-wrap gap-sm">
        <Button variant="outline" busy={isExporting} onClick={() => void exportPage()}>
          {place ? t('Export next page') : t('Export journal')}
        </Button>
        <Button variant="outline" onClick={() => setIsReapplying(true)}>
          {t('Apply journal again')}
        </Button>
      </div>
      <ErrorNotice error={problem} />
      {isReapplying && <JournalReapplyDialog onClose={() => setIsReapplying(false)} />}
    </section>
  )
}
