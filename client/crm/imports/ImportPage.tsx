/*
 * Shows one import by its id: its name, how far it has come, and its rows in a section for each
 * state. The record from useRecord drives the page: its counts decide which chips and sections
 * exist, and its status and accepting decide which progress, notices and buttons appear. The
 * opened row lives in the address, while the filter, the ticks and what was typed are state of the
 * page. ImportRows reports opening, ticking and asking for more through callbacks, and RowReview
 * stands beside the sections as long as a row is open.
 */
import '#client/crm/foundation/shared/CrmSplit.css'
import '#client/crm/imports/imports.css'
import { useState } from 'react'
import { Link, useSearchParams } from 'react-router'
import { useRecord } from '#client/core/data/useRecord.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { useText } from '#client/crm/imports/copy.ts'
import { cancelCrmImport } from '#client/crm/imports/data.ts'
import { ImportRows } from '#client/crm/imports/ImportRows.tsx'
import { LeftOutColumns } from '#client/crm/imports/LeftOutColumns.tsx'
import { openAccepting } from '#client/crm/imports/openAccepting.ts'
import { RowReview, type TypedRow } from '#client/crm/imports/RowReview.tsx'
import { useImportWords } from '#client/crm/imports/useImportWords.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Progress } from '#client/ui/kit/Progress.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { useProblem } from '#client/ui/kit/useProblem.ts'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { ImportRowState } from '#common/crm/imports/records.ts'
import { formatOf } from '#common/crm/imports/sourceFormats.ts'

/** The rows of a file, and the one that somebody is deciding on. */
export default function ImportPage({ id }: { id: string }) {
  const t = useText()
  const { issue } = useImportWords()
  const { confirm } = useAppDialogs()
  const [address, setAddress] = useSearchParams()
  // Holds what was pressed last, where an empty string means all. What is applied is shown,
  // derived below, because a chosen state can run out of rows.
  const [chosen, setShown] = useState<ImportRowState | ''>('')
  // Ids of ready rows to accept together. With none ticked, the button offers all ready rows
  // instead.
  const [ticked, setTicked] = useState<readonly string[]>([])
  const [evidence, setEvidence] = useState('')
  // Made once and never replaced. It has to live here because RowReview is keyed by the row and so
  // starts anew with each one, which would lose anything kept inside it. Changes within the map do
  // not draw the page again.
  const [typed] = useState(() => new Map<string, TypedRow>())
  const [problem, setProblem] = useProblem()
  const { record: run, isLoading, error, reload } = useRecord('CrmImport', id)
  const opened = address.get('row') ?? ''
  // Starts from a copy of the address so that its other parameters survive. An empty string closes
  // the row.
  function open(row: string) {
    const next = new URLSearchParams(address)
    if (row) next.set('row', row)
    else next.delete('row')
    // Going from one row to another replaces the entry in the history, while opening the first one
    // or closing adds one. After list, row A and row B, Back therefore leads to the list and not
    // through A.
    setAddress(next, { replace: !!opened && !!row })
  }
  // Only a missing record leads here, so a page that is already drawn stays while it is read
  // again. This must come before the next check, or an import would be called gone while it is
  // still loading.
  if (!run && (isLoading || error)) return <UnreadRecords error={error} reload={reload} />
  if (!run) return <AppEmptyState title={t('This import is gone, or not for you.')} />

  const { status, accepting, total, ready_count = 0 } = run
  // A missing count is taken as 0, otherwise the sum below would be NaN.
  const counts: Record<ImportRowState, number> = {
    ERROR: run.error_count ?? 0,
    DUPLICATE: run.duplicate_count ?? 0,
    READY: ready_count,
    DECIDED: run.decided_count ?? 0,
  }
  // Once all of these are decided, the others are what there is to see.
  const shown = chosen && counts[chosen] > 0 ? chosen : ''
  const titles: Record<ImportRowState, string> = {
    ERROR: t('Errors'),
    DUPLICATE: t('Possible duplicates'),
    READY: t('Ready'),
    DECIDED: t('Decided'),
  }
  // Rows that have a state by now. With 30 ready, 5 errors and 5 decided out of a total of 200,
  // here is 40 and the progress below stands at 20.
  const here = Object.values(counts).reduce((sum, count) => sum + count, 0)
  const states = (['READY', 'DUPLICATE', 'ERROR', 'DECIDED'] as const).filter(state => counts[state] > 0)
  // Both ends stop ticking and accepting. A failed import still keeps the menu to cancel it, a
  // cancelled one loses all actions.
  const isOver = status === 'CANCELLED' || status === 'FAILED'

  // Once the import is cancelled, an opened row is closed too, because undecided rows go with it.
  // A refusal goes to setProblem and leaves the row open.
  async function cancel() {
    const isSure = await confirm({
      title: t('Cancel this import?'),
      description: t('What was decided stays. All other rows go.'),
      confirmLabel: t('Cancel import'),
      cancelLabel: t('Go on'),
      tone: 'danger',
    })
    if (isSure) await cancelCrmImport({ import_id: id }).then(() => opened && open(''), setProblem)
  }
  // Units matter if the format's own header has a unit column or, for a format without a header,
  // if one of the columns of this import was mapped to it.
  const accept = () =>
    openAccepting({
      import_id: id,
      row_ids: ticked,
      count: ready_count,
      format: run.format,
      hasUnits: (formatOf(run.format).header ?? run.columns).includes('unit'),
      // The ticks go only when the accepting has been saved, so the selection is still there if it
      // was not.
      onSaved: () => setTicked([]),
    })

  // Unless the status is OPEN, the button to accept needs at least one tick, so accepting all is
  // not offered while the file is still being read. The sections put errors first, whereas the
  // chips begin with the ready rows.
  return (
    <main className="crm-split" data-open={!!opened || undefined}>
      <div className="crm-split-main import-page">
        <CrmPageHeader
          eyebrow={<Link to={createPageUrl('CRM', { section: 'imports' })}>{t('Customer imports')}</Link>}
          title={<bdi>{run.name}</bdi>}
          actions={
            status !== 'CANCELLED' && (
              <>
                <DropdownMenu>
                  <DropdownMenuTrigger asChild>
                    <RiridaIconButton label={t('More')}>
                      <RiridaMore size={16} />
                    </RiridaIconButton>
                  </DropdownMenuTrigger>
                  <DropdownMenuContent>
                    <DropdownMenuItem onSelect={() => void cancel()}>{t('Cancel import')}</DropdownMenuItem>
                  </DropdownMenuContent>
                </DropdownMenu>
                {ready_count > 0 && !accepting && !isOver && (status === 'OPEN' || ticked.length > 0) && (
                  <Button variant="secondary" onClick={accept}>
                    {ticked.length === 1
                      ? t('Accept 1 row')
                      : ticked.length
                        ? t('Accept {0} rows', ticked.length)
                        : t('Accept all ready rows')}
                  </Button>
                )}
              </>
            )
          }
        />
        <ErrorNotice error={problem} />
        {status === 'READING' && (
          <Going
            label={total ? t('{0} of {1} rows can be checked', here, total) : t('The file is being read')}
            value={total ? (here / total) * 100 : 0}
          />
        )}
        {accepting && (
          <Going
            label={t('{0} of {1} rows are accepted', accepting.done, accepting.total)}
            value={(accepting.done / accepting.total) * 100}
          />
        )}
        {status === 'CANCELLED' && <Notice>{t('This import was cancelled. What was decided stays.')}</Notice>}
        {status === 'FAILED' && run.problem && (
          <Notice
            tone="danger"
            action={<Link to={createPageUrl('CRM', { section: 'imports' })}>{t('Choose another file')}</Link>}
          >
            {issue(run.problem)}
          </Notice>
        )}
        <LeftOutColumns headers={run.headers} columns={run.columns} />
        {states.length > 1 && (
          <div className="flex flex-wrap gap-sm">
            <Chip aria-pressed={!shown} count={here} onClick={() => setShown('')}>
              {t('All')}
            </Chip>
            {states.map(state => (
              <Chip key={state} aria-pressed={shown === state} count={counts[state]} onClick={() => setShown(state)}>
                {titles[state]}
              </Chip>
            ))}
          </div>
        )}
        {(['ERROR', 'DUPLICATE', 'READY', 'DECIDED'] as const).map(
          state =>
            counts[state] > 0 &&
            (!shown || shown === state) && (
              <ImportRows
                key={state}
                import_id={id}
                state={state}
                title={titles[state]}
                count={counts[state]}
                isMoving={!!accepting && (state === 'READY' || state === 'DECIDED')}
                isWhole={shown === state}
                opened={opened}
                ticked={ticked}
                onOpen={open}
                onTick={state === 'READY' && !accepting && !isOver ? setTicked : undefined}
                onMore={() => setShown(state)}
              />
            ),
        )}
      </div>
      {opened && <RowReview key={opened} id={opened} onOpen={open} {...{ typed, evidence, setEvidence }} />}
    </main>
  )
}

/** How far something long is. Nobody has to wait for it. */
function Going({ label, value }: { label: string; value: number }) {
  // An output element is a live region, so screen readers tell of its changes without moving the
  // focus. The value is a percentage from 0 to 100.
  return (
    <output className="import-going">
      {label}
      <Progress aria-label={label} value={value} />
    </output>
  )
}
