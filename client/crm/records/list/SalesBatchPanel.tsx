/*
 * Assigns the selected records to a new owner and team in one write, then shows the outcome of
 * each row. The selection and the finished batch belong to the parent, while owner, team and the
 * confirmation live here. A successful write hands the batch up and clears the selection, and
 * those two changes together switch the panel from the form to the results. With neither a
 * selection, a batch nor an open request, nothing is drawn.
 */
import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/crm/records/list/copy.ts'
import { assignRecords } from '#client/crm/records/list/data.ts'
import { MOST_SELECTED } from '#client/crm/records/list/recordListContext.ts'
import { StayingQuotations } from '#client/crm/records/shared/people/StayingQuotations.tsx'
import { useCrmPeople } from '#client/crm/records/shared/useCrmPeople.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { CheckGlyph, CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { OrganizationMemberPicker } from '#client/ui/people/OrganizationMemberPicker.tsx'
import { GovernanceStatus } from '#client/ui/requests/GovernanceStatus.tsx'
import { useGovernanceWrite } from '#client/ui/requests/useGovernanceWrite.ts'
import { useReview } from '#client/ui/requests/useReview.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Radix knows no item without a value. */
const NO_TEAM = '*'

interface SalesBatchPanelProps {
  selected: readonly RecordOf<'CrmRecord'>[]
  /** What came of an earlier one, if somebody wants to see it. */
  batch?: RecordOf<'CrmBatch'>
  /**
   * Called with a finished batch to show it, and with nothing to close the results.
   */
  onBatch: (batch?: RecordOf<'CrmBatch'>) => void
  /**
   * Empties the selection, both from the button and after a successful assignment.
   */
  onClear: () => void
  /** Chooses as many of those that show as fit. */
  onAll: () => void
}

/** Hands the chosen records on. It lies over the list, and afterwards says row by row what was saved. */
export function SalesBatchPanel({ selected, batch, onBatch, onClear, onAll }: SalesBatchPanelProps) {
  const t = useText()
  const { people, teams } = useCrmPeople()
  const write = useGovernanceWrite('SALES_BATCH')
  const [owner, setOwner] = useState('')
  // Starts at the placeholder, so "No team" is a valid choice from the outset. Only the owner has
  // to be picked before the button works.
  const [team, setTeam] = useState(NO_TEAM)
  // The confirmation is given the owner, the team and the id of each selected record, which are
  // the things the checkbox text asks the user to have looked at.
  const [isReviewed, setIsReviewed] = useReview(owner, team, ...selected.map(({ id }) => id))

  async function assign() {
    // Each row carries the revision it had in the list, so the request says which state of the
    // record the user was looking at.
    const rows = selected.map(({ id, record_revision }) => ({ id, revision: record_revision }))
    // The placeholder exists only for the select. It becomes null here and must not reach the
    // request as a team id.
    const input = { rows, owner_email: owner, team_id: team === NO_TEAM ? null : team }
    const done = await write.run(assignRecords, input)
    // Without a result everything stays as it was: the selection, the owner, the team and the
    // confirmation are still there for another try.
    if (!done) return
    // Both calls are needed for the results to appear, since they show only when there is a batch
    // and nothing is selected.
    onBatch(done)
    onClear()
    // Owner and team are kept for the next selection, but that one has to be confirmed anew.
    setIsReviewed(false)
  }
  // A selection comes before old results. Checking a row while results show brings the form back,
  // and the batch reappears once the selection is empty, unless it was closed. The early returns
  // must stay below the hooks, which React needs in the same order on each render.
  if (!selected.length && batch) return <BatchResults batch={batch} onClose={() => onBatch()} />
  // An open request keeps the section mounted even with nothing selected, so that its status
  // remains visible.
  if (!selected.length && !write.request.open) return null
  // One record has a sentence of its own. Three selected give "Assign 3 selected cases".
  const heading = selected.length === 1 ? t('Assign 1 selected case') : t('Assign {0} selected cases', selected.length)
  // "All shown" goes away once the selection has reached the limit. The fields are locked along
  // with the write, so the input cannot change under a request that is under way.
  return (
    <section className="record-batch" aria-label={heading}>
      <GovernanceStatus write={write} />
      {selected.length > 0 && (
        <>
          <div className="record-batch-head">
            <h2>{heading}</h2>
            <span className="record-batch-hint">
              {t('Only checked rows are changed. Each row is checked separately.')}{' '}
              {t('{0} fit at once.', MOST_SELECTED)}
            </span>
            {selected.length < MOST_SELECTED && (
              <Button variant="ghost" size="sm" onClick={onAll}>
                {t('All shown')}
              </Button>
            )}
            <Button variant="ghost" size="sm" onClick={onClear}>
              {t('Clear selection')}
            </Button>
          </div>
          {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- so that the keyboard can scroll it */}
          <ul className="record-batch-names" aria-label={heading} tabIndex={0}>
            {selected.map(({ id, title }) => (
              <li key={id} dir="auto">
                {title || t('Restricted title')}
              </li>
            ))}
          </ul>
          <StayingQuotations of={selected} />
          <fieldset disabled={write.isLocked} className="record-batch-fields">
            <OrganizationMemberPicker
              members={people}
              value={owner}
              onChange={setOwner}
              label={t('New owner')}
              disabled={write.isLocked}
            />
            <Select value={team} onValueChange={setTeam} disabled={write.isLocked}>
              <SelectTrigger aria-label={t('New team')}>
                <SelectValue />
              </SelectTrigger>
              <SelectContent>
                <SelectItem value={NO_TEAM}>{t('No team')}</SelectItem>
                {teams.map(({ id, name }) => (
                  <SelectItem key={id} value={id}>
                    <bdi>{name}</bdi>
                  </SelectItem>
                ))}
              </SelectContent>
            </Select>
            <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
              {t('I reviewed the rows, destination owner and team.')}
            </Checkbox>
            <Button disabled={!owner || !isReviewed} busy={write.request.isSending} onClick={() => void assign()}>
              {t('Apply assignment')}
            </Button>
          </fieldset>
        </>
      )}
    </section>
  )
}

/**
 * The outcome of a row comes from the batch alone; the records are read only for their titles. Of
 * three results with two committed, two get a check and one gets a cross and the refused mark,
 * even if no record can be read.
 */
function BatchResults({ batch, onClose }: { batch: RecordOf<'CrmBatch'>; onClose: () => void }) {
  const t = useText()
  // Serves as the filter and as the limit, so that a single read has room for all rows of the
  // batch.
  const ids = batch.results.map(({ record_id }) => record_id)
  // Whoever has handed a record on may not see it any more.
  const { records } = useRecords('CrmRecord', { query: { id: ids }, projection: 'row', limit: ids.length })
  // A record that did not come back is listed by its id. `data-refused` is left out for saved
  // rows, because React omits an undefined attribute, and is present but empty for the others.
  return (
    <section className="record-batch" aria-label={t('Recent batch results')}>
      <div className="record-batch-head">
        <h2>{t('Recent batch results')}</h2>
        <Button variant="ghost" size="sm" onClick={onClose}>
          {t('Close')}
        </Button>
      </div>
      <ul className="record-results">
        {batch.results.map(({ record_id, committed, code }) => (
          <li key={record_id} data-refused={committed ? undefined : ''}>
            {committed ? <CheckGlyph /> : <CloseGlyph />}
            <bdi className="truncate">{records.find(({ id }) => id === record_id)?.title ?? record_id}</bdi>
            <span>{committed ? t('Saved') : t('Not saved; reopen and review the case')}</span>
            {code && <code>{code}</code>}
          </li>
        ))}
      </ul>
    </section>
  )
}
