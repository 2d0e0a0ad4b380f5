/*
 * Shows everything about one service account beside the list: customer and product, coverage now,
 * the agreement that holds, the other versions, the tickets it was applied to and the reasons for
 * its changes. The parent hands in the account and its coverage; the versions, promises and
 * history are loaded here. Buttons open the editors by account id and operation, so this panel
 * saves nothing itself. AppliedTo and Changes load their own data and do not wait for the
 * versions.
 */
import { Link } from 'react-router'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useHistory } from '#client/core/data/useHistory.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { AgreementFacts } from '#client/crm/operations/agreements/AgreementFacts.tsx'
import { useText } from '#client/crm/operations/agreements/copy.ts'
import { CoverageLabel } from '#client/crm/operations/agreements/CoverageLabel.tsx'
import { listServicePromises, openServiceEditor } from '#client/crm/operations/agreements/data.ts'
import { useAgreementWords } from '#client/crm/operations/agreements/useAgreementWords.ts'
import type { useCoverage } from '#client/crm/operations/agreements/useCoverage.ts'
import { useRecordLevel } from '#client/crm/records/shared/useRecordLevel.ts'
import { useRecordWords } from '#client/crm/records/shared/useRecordWords.ts'
import { Slot } from '#client/ui/frame/Slot.tsx'
import { RiridaHeadset } from '#client/ui/icons/RiridaHeadset.ts'
import { RiridaShare } from '#client/ui/icons/RiridaShare.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useAsideKeys } from '#client/ui/kit/useAsideKeys.ts'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { periodAt } from '#common/crm/operations/agreements/coverage.ts'

interface ServiceAccountDetailProps {
  account: RecordOf<'CrmServiceAccount'>
  coverage: ReturnType<typeof useCoverage>
  onClose: () => void
}

/** What a customer has, what is agreed for it now and was before, and where that was applied. */
export function ServiceAccountDetail({ account, coverage, onClose }: ServiceAccountDetailProps) {
  const t = useText()
  const followKeys = useAsideKeys(onClose)
  const { validity } = useAgreementWords()
  // Three different rights are at work: `canShare` opens the access editor, any level but VIEW the
  // coverage state, and `canEdit` the publishing of a version.
  const { canEdit, canShare, level } = useRecordLevel(account)
  // Customer and product may be missing here, so the link and the product's name are written to do
  // without them.
  const { customer, product, reason } = coverage.of(account)
  const { id: account_id, name, reference } = account
  const { records, isLoading, error, hasMore, loadMore, reload } = useRecords('CrmServiceAccountVersion', {
    query: { definition_id: account_id },
    sort: '-version',
    limit: 20,
  })
  // The version that holds now need not be the newest. If version 4 begins next month and version
  // 3 holds today, this gives 3. Where no period covers this moment, before the start or after the
  // end, the account's own version number is taken, so that the panel still has an agreement to
  // show.
  const now = periodAt(account, coverage.now)?.version ?? account.version
  const current = records.find(({ version }) => version === now)
  // Comparing the objects themselves works because `current` comes out of the same array. While it
  // is undefined, all loaded versions count as others. A version that has been published but has
  // not begun also stands among them.
  const others = records.filter(version => version !== current)
  // Waiting rows appear only while there is no current agreement and loading goes on, so loading
  // older versions does not displace the facts. The publish button falls back to its default look
  // for an account without a version and is secondary afterwards. Closed `details` hide their
  // content but React still renders it, so each loaded version has its AgreementFacts mounted from
  // the start.
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- Escape closes it from wherever the keyboard is
    <aside className="crm-split-aside" aria-label={name} onKeyDown={followKeys}>
      <header>
        <div>
          <p className="type-caption text-muted">
            {customer && (
              <Link
                to={createPageUrl('CRM', {
                  section: customer.kind === 'COMPANY' ? 'companies' : 'contacts',
                  customer: customer.id,
                })}
              >
                <bdi>{customer.name}</bdi>
              </Link>
            )}
            {!!reference && (
              <>
                {' · '}
                <bdi>{reference}</bdi>
              </>
            )}
          </p>
          <h2>
            <bdi>{name}</bdi>
          </h2>
          <p className="type-caption text-muted">
            <bdi>{product?.name}</bdi>
          </p>
        </div>
        {canShare && (
          <RiridaIconButton
            label={t('Manage account access')}
            onClick={() => openServiceEditor({ account_id, operation: 'ACCESS' })}
          >
            <RiridaShare size={16} />
          </RiridaIconButton>
        )}
        <RiridaIconButton label={t('Close')} onClick={onClose}>
          <CloseGlyph />
        </RiridaIconButton>
      </header>
      <div className="service-coverage">
        <CoverageLabel reason={reason} />
        {level !== 'VIEW' && (
          <Button size="sm" variant="ghost" onClick={() => openServiceEditor({ account_id, operation: 'LIFECYCLE' })}>
            {t('Review coverage state')}
          </Button>
        )}
      </div>
      <ErrorNotice error={error} onRetry={reload} />
      {current ? <AgreementFacts agreement={current} /> : isLoading && <WaitingRows className="h-row" count={4} />}
      {canEdit && (
        <Button
          variant={account.version ? 'secondary' : undefined}
          className="self-start"
          onClick={() => openServiceEditor({ account_id, operation: 'PUBLISH' })}
        >
          {t('Publish agreement version')}
        </Button>
      )}
      {account.kind === 'EXTERNAL' && <Slot name="PanelSupport" with={{ account, canEdit }} />}
      {others.length > 0 && (
        <details>
          <summary>{t('Immutable agreement history')}</summary>
          <ul className="service-versions">
            {others.map(version => (
              <li key={version.id}>
                <details>
                  <summary>
                    {t('Version {0}', version.version)}{' '}
                    <span className="type-caption text-muted">
                      {validity(version.valid_from, version.valid_until, version.serviceTimezone)}
                    </span>
                  </summary>
                  <AgreementFacts agreement={version} />
                </details>
              </li>
            ))}
          </ul>
          {hasMore && (
            <Button variant="ghost" size="sm" busy={isLoading} onClick={loadMore}>
              {t('More versions')}
            </Button>
          )}
        </details>
      )}
      <AppliedTo account_id={account_id} />
      <Changes account={account} />
    </aside>
  )
}

/** The tickets that got this agreement, as far as the person reads them. */
function AppliedTo({ account_id }: { account_id: string }) {
  const t = useText()
  // The same question as in CrmTicketEntitlements, asked by account instead of by ticket. Changes
  // to CrmServiceCommitment are the ones that concern this answer.
  const { answer = [] } = useAnswer(
    () => listServicePromises({ account_id, __fresh: true }),
    ({ entity }) => entity === 'CrmServiceCommitment',
    account_id,
  )
  // With no promises, or before the answer has come, there is no heading either.
  if (!answer.length) return null
  return (
    <section>
      <h3>{t('Applied agreement promises')}</h3>
      <ul>
        {answer.map(({ id, record_id, ticket, version, created_date }) => (
          <li key={id}>
            <Link className="service-applied" to={createPageUrl('CRM', { section: 'tickets', record: record_id })}>
              <RiridaHeadset size={14} aria-hidden />
              <bdi>{ticket}</bdi>
              <span>{joinFacts([t('Version {0}', version)])}</span>
              <CrmTime value={created_date} />
            </Link>
          </li>
        ))}
      </ul>
    </section>
  )
}

/** Who has changed it, and why. */
function Changes({ account }: Pick<ServiceAccountDetailProps, 'account'>) {
  const t = useText()
  const { operations } = useAgreementWords()
  const { person } = useRecordWords()
  // The history comes in pages. The list of reasons is built anew from the loaded part on each
  // render, so it grows with `loadMore`.
  const { changes, hasMore, isLoading, loadMore } = useHistory('CrmServiceAccount', account.id)
  // The operation and its reason stand in `last_change`, and `to` is what that change wrote there.
  // Entries that left `last_change` alone give an empty array, which flatMap drops: of three
  // changes, two with a reason make two rows.
  const reasons = changes.flatMap(({ id, created_date, created_by, changed }) => {
    const last = changed.last_change?.to
    return last ? { id, created_date, created_by, ...last } : []
  })
  // The beginning is added only when the whole history is there. Added earlier, it would stand
  // directly below the newest page, with changes between them still to load.
  if (!hasMore && !isLoading) {
    // What it began with stands only in what the first change has replaced.
    const { id, created_date, created_by, last_change } = account
    // The changes run from new to old, so findLast meets the oldest first. Take an account begun
    // with reason A and changed to B, then C: the rows so far are C and B, the oldest change goes
    // from A to B, and its `from` supplies A. If no change has replaced it, the account's own
    // `last_change` is still the first one.
    const first = changes.findLast(({ changed }) => changed.last_change)?.changed.last_change?.from ?? last_change
    // This row carries the account's id, date and maker, since the beginning has no entry of its
    // own to take them from. flatMap has made a new array, so the push leaves the loaded `changes`
    // untouched.
    reasons.push({ id, created_date, created_by, ...first })
  }
  return (
    <details>
      <summary>{t('Changes and their reasons')}</summary>
      <ul className="grid gap-md pt-sm">
        {reasons.map(({ id, operation, evidence, created_date, created_by }) => (
          <li key={id}>
            {operations[operation]}
            <p className="type-caption text-muted">
              <CrmTime value={created_date} /> · <bdi>{person(created_by).name}</bdi>
            </p>
            <p className="whitespace-pre-wrap" dir="auto">
              {evidence}
            </p>
          </li>
        ))}
      </ul>
      {hasMore && (
        <Button variant="ghost" size="sm" busy={isLoading} onClick={loadMore}>
          {t('Older changes')}
        </Button>
      )}
    </details>
  )
}
