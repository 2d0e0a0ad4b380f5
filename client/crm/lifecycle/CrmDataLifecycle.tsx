/*
 * Shows the retention policy, legal holds, leaving customers, erasure journal, exports and earlier
 * decisions of a workspace. The outer component draws the header and the dialog for a new hold,
 * while `Lifecycle`, inside `ForConfigurers`, reads the data. It waits for the first answers, then
 * hands the newest policy and the active holds to the parts below, so that these work from the
 * same records.
 */
import '#client/crm/lifecycle/lifecycle.css'
import { useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { MadeExports } from '#client/crm/exports/shared/MadeExports.tsx'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { ForConfigurers } from '#client/crm/foundation/shared/ForConfigurers.tsx'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { useText } from '#client/crm/lifecycle/copy.ts'
import { readJournalState, searchLeaving } from '#client/crm/lifecycle/data.ts'
import { EarlierDecisions } from '#client/crm/lifecycle/EarlierDecisions.tsx'
import { ErasureJournal } from '#client/crm/lifecycle/ErasureJournal.tsx'
import { LeavingCustomers } from '#client/crm/lifecycle/LeavingCustomers.tsx'
import { LegalHoldDialog } from '#client/crm/lifecycle/LegalHoldDialog.tsx'
import { LegalHolds } from '#client/crm/lifecycle/LegalHolds.tsx'
import { RetentionPolicyDialog } from '#client/crm/lifecycle/RetentionPolicyDialog.tsx'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { joinFacts } from '#common/core/text/joinFacts.ts'

/** How long customers are kept, who must not be erased, and who can be. */
export default function CrmDataLifecycle() {
  const t = useText()
  const [isPlacing, setIsPlacing] = useState(false)
  // Undefined until access is known, and the button tells three cases apart: undefined shows it
  // disabled, true enables it and false leaves it out.
  const mayConfigure = useCrmGate().access?.capabilities.configure
  return (
    <AppPage>
      <CrmPageHeader
        title={t('Data lifecycle')}
        actions={
          // The button has its place until that is known.
          mayConfigure !== false && (
            <Button variant="outline" disabled={!mayConfigure} onClick={() => setIsPlacing(true)}>
              <RiridaLock size={16} />
              {t('Create legal hold')}
            </Button>
          )
        }
      />
      <ForConfigurers>
        <Lifecycle />
      </ForConfigurers>
      {isPlacing && <LegalHoldDialog onClose={() => setIsPlacing(false)} />}
    </AppPage>
  )
}

/**
 * Starts its reads side by side and draws the sections together. Policies and holds are required,
 * so an error in either takes the place of the whole body; errors of the other reads do not hold
 * it back here.
 */
function Lifecycle() {
  const t = useText()
  const [isPublishing, setIsPublishing] = useState(false)
  // Sorted by falling revision and limited to one, so the record found is the latest policy.
  const policies = useRecords('CrmRetentionPolicy', { sort: '-revision', limit: 1 })
  // At most 1000 active holds, newest first. `LegalHolds` and `LeavingCustomers` share this list.
  const holds = useRecords('CrmLegalHold', { query: { active: true }, sort: '-created_date', limit: 1000 })
  // The second function picks the changes that concern the answer: those of `CrmErasure`, so the
  // journal's state can follow new erasures.
  const journal = useAnswer(
    () => readJournalState({}),
    ({ entity }) => entity === 'CrmErasure',
  )
  const leaving = useRecords('CrmCustomer', searchLeaving())
  const exports = useRecords('CrmExport', { sort: '-created_date', limit: 20 })
  // What stands further down would move when these arrive one by one.
  const isComing =
    journal.isLoading || [leaving, exports].some(({ isLoading, records }) => isLoading && !records.length)
  // Undefined while no policy has been approved, which the section below shows in words of its
  // own.
  const [policy] = policies.records
  // Returns from inside the loop at the first list that is not ready. `isComing` is the same on
  // both turns, so a loading journal holds the page back even when policies and holds are there.
  // Customers and exports do so only while they have no records: a reload with 20 exports on
  // screen leaves the page standing.
  for (const { isLoading, error, reload } of [policies, holds])
    if (isLoading || isComing || error) return <UnreadRecords error={error} reload={reload} />
  return (
    <>
      <section className="lifecycle-policy" aria-label={t('Retention policy')}>
        {policy ? (
          <p>
            <strong>{t('{0} days after the latest change or archive', policy.retentionDays)}</strong>
            <span className="type-caption text-muted">
              {joinFacts([
                t('Version {0}', policy.revision),
                policy.approvalReference,
                !policy.enabled && t('Nobody can be erased'),
              ])}
            </span>
          </p>
        ) : (
          <p>
            <strong>{t('No retention policy yet')}</strong>
            <span className="type-caption text-muted">
              {t('Customers can be erased once your business has approved one.')}
            </span>
          </p>
        )}
        <Button variant="secondary" size="sm" onClick={() => setIsPublishing(true)}>
          {t('Review policy')}
        </Button>
      </section>
      <LegalHolds holds={holds.records} />
      <LeavingCustomers policy={policy} holds={holds.records} />
      <ErasureJournal state={journal.answer} />
      <MadeExports list={exports} />
      <EarlierDecisions />
      {isPublishing && <RetentionPolicyDialog current={policy} onClose={() => setIsPublishing(false)} />}
    </>
  )
}
