/*
 * Previews and then applies an identity change: with an operation it separates what that operation
 * combined, without one it combines a chosen source into the customer. The same `asked` object
 * feeds both the preview and the save, and the hash of the preview goes along with the save, which
 * ties the request to what the person has read. WhatChanges turns the preview into text.
 */
import { Fragment } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useText } from '#client/crm/customers/copy.ts'
import { identityChange, identityPreview } from '#client/crm/customers/data.ts'
import { FoundCustomer } from '#client/crm/customers/identity/FoundCustomer.tsx'
import { ReasonField } from '#client/crm/customers/identity/ReasonField.tsx'
import type { IdentityChange } from '#client/crm/customers/shared/openIdentityChange.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { IdentityReview, ReviewedProfile } from '#common/crm/customers/functions.ts'

/** Shows what would be combined or separated, and does exactly that. */
export default function IdentityChangeDialog(props: IdentityChange & { onClose: () => void }) {
  const { customer, operation, onClose } = props
  const t = useText()
  // The key uses the source from the props, not the one in the draft. Choosing another duplicate
  // in the dialog therefore stays within the same draft.
  const draft = useCrmDraft(
    'CRM_IDENTITY',
    { source_id: props.source_id ?? '', evidence: '' },
    operation ? `separate ${operation.id}` : `combine ${customer.id} ${props.source_id ?? ''}`,
  )
  const { source_id, evidence } = draft.fields
  // A separation is fully named by its operation; a combination needs the customer who remains and
  // the source that joins them.
  const asked = operation ? { operation_id: operation.id } : { canonical_id: customer.id, source_id }
  // A separation is ready for its preview at once, a combination only when a source has been
  // chosen, since the draft may start with an empty one.
  const isChosen = !!operation || !!source_id
  // `asked` is a new object on each render, but its JSON stays equal while its contents do. The
  // evidence is not in it, so typing a reason does not change the key of the preview.
  const key = JSON.stringify(asked)
  // Until something is chosen the answer resolves to undefined, which keeps the save button off
  // and the preview hidden.
  const { answer, error, isLoading, reload } = useAnswer(
    async () => (isChosen ? identityPreview({ ...asked, __fresh: true }) : undefined),
    undefined,
    key,
  )
  // canSave requires an answer, which is what `answer!` relies on. The `await` matters: without it
  // a rejected request would leave this function without passing through the catch. The error is
  // thrown again after the reload, so the dialog still learns that saving failed.
  async function save() {
    try {
      return await draft.request.send(
        identityChange,
        { ...asked, preview_hash: answer!.preview_hash, evidence },
        customer.name,
      )
    } catch (problem) {
      reload() // they see at once what has changed
      throw problem
    }
  }
  // Saving also waits for isLoading, so that a preview held from an earlier choice is not applied
  // to a new one. The customer search appears only for a combination, because an operation already
  // fixes who is concerned.
  return (
    <DraftDialog
      title={operation ? t('Separate customer profiles') : t('Combine duplicate customers')}
      description={t(
        'Original profiles, consent and record access are preserved. The final check detects changes made during your review.',
      )}
      saveLabel={operation ? t('Apply reviewed separation') : t('Apply reviewed combination')}
      canSave={!!answer && !isLoading && !!evidence.trim()}
      draft={draft}
      save={save}
      onClose={onClose}
    >
      {!operation && (
        <>
          <p>
            {t('Customer name after combining')}: <bdi className="font-medium">{customer.name}</bdi>
          </p>
          <FoundCustomer
            label={t('Find a duplicate customer')}
            without={customer.id}
            kind={customer.kind}
            value={source_id}
            onChange={id => draft.update('source_id', id)}
          />
        </>
      )}
      {isChosen && isLoading && <WaitingRows className="h-row" />}
      {isChosen && <ErrorNotice error={error} onRetry={reload} />}
      {answer && !isLoading && <WhatChanges review={answer} isSeparation={!!operation} />}
      <ReasonField
        label={t('Identity review reason and evidence')}
        value={evidence}
        onChange={next => draft.update('evidence', next)}
      />
    </DraftDialog>
  )
}

/**
 * Shows both sides of the change next to each other, with the total above them: 2 remaining and 1
 * source give 3 profiles.
 */
function WhatChanges({ review, isSeparation }: { review: IdentityReview; isSeparation: boolean }) {
  const t = useText()
  const { decimal } = useCrmFormatters()
  const { remaining, source, price_books, service_accounts, redeemed } = review
  // Price books and service accounts share one sentence, joined by ' · ', which appears only when
  // combining and only if there are some.
  const stays = [...price_books, ...service_accounts]
  // The redeemed entries use their position as key, so two with the same name do not clash, and
  // the separator stands before each but the first.
  return (
    <Notice tone="info">
      {t('Profiles: {0}', remaining.length + source.length)}
      <div className="mt-sm grid gap-md md:grid-cols-2">
        <Profiles profiles={remaining} />
        <Profiles profiles={source} />
      </div>
      {stays.length > 0 && !isSeparation && (
        <p className="mt-sm">
          {t('These stay with their own profile:')} <bdi>{stays.join(' · ')}</bdi>
        </p>
      )}
      {redeemed.length > 0 && (
        <p className="mt-sm">
          {t('Redeemed points stay with this profile, and others have all of theirs again:')}{' '}
          {redeemed.map(({ name, points }, at) => (
            <Fragment key={at}>
              {at > 0 && ' · '}
              <bdi>{name}</bdi> {decimal(points)}
            </Fragment>
          ))}
        </p>
      )}
    </Notice>
  )
}

/**
 * Draws one side of the preview. Archived profiles are marked, not left out, so the list agrees
 * with the total above.
 */
const Profiles = ({ profiles }: { profiles: ReviewedProfile[] }) => {
  const t = useText()
  return (
    <ul>
      {profiles.map(({ id, name, contacts, archived }) => (
        <li key={id}>
          <bdi className="font-medium">{name}</bdi>
          {archived && ` · ${t('Archived')}`}
          {contacts.map(contact => (
            <bdi key={contact} className="block truncate text-muted">
              {contact}
            </bdi>
          ))}
        </li>
      ))}
    </ul>
  )
}
