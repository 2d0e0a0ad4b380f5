/*
 * Publishes the text of a guidance for a chosen time, either to everybody or to one customer
 * account. The choices are joined into one string, and ticking the box stores that string, so the
 * button works while the stored and the current string agree. While a request is open or being
 * sent the fields are locked, and an open request takes the place of the button.
 */
import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/crm/knowledge/copy.ts'
import { publishKnowledge } from '#client/crm/knowledge/data.ts'
import { JoinedAccountField } from '#client/crm/knowledge/JoinedAccountField.tsx'
import { CustomerField } from '#client/crm/records/shared/fields/CustomerField.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { UnconfirmedRequest } from '#client/ui/requests/UnconfirmedRequest.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { KnowledgeSource } from '#common/crm/knowledge/functions.ts'
import { RELEASE_HOURS, type ReleaseHours } from '#common/crm/knowledge/knowledgeStatus.ts'

interface PublishGuidanceProps {
  guidance: RecordOf<'CrmKnowledge'>
  source: KnowledgeSource
}

/** Lets everybody read the text above for a while, once somebody says that they have read it themselves. */
export function PublishGuidance({ guidance: { id, title }, source }: PublishGuidanceProps) {
  const t = useText()
  const request = useRequest('KNOWLEDGE_PUBLISH', id)
  // 168 hours are the 7 days among the options below.
  const [hours, setHours] = useState<ReleaseHours>(168)
  const [isForOne, setIsForOne] = useState(false)
  const [customer_id, setCustomer] = useState('')
  const [principal_id, setPrincipal] = useState('')
  // Holds the string that was offered when the box was ticked, not a plain yes. Revision 3 for 168
  // hours to everybody gives "3 168 false"; changing to 24 hours gives "3 24 false", so the box
  // unticks itself. An empty string means not reviewed and can't match, because the offered string
  // contains at least its two separating spaces.
  const [reviewed, setReviewed] = useState('')
  const [problem, setProblem] = useState<unknown>()
  /** Another text, time or audience has to be reviewed again. */
  const offered = [source.doc_revision, hours, isForOne && principal_id].join(' ')
  // A success clears the review, so publishing again needs a new tick. A failure keeps it and
  // shows the problem, so the same release can be sent again at once.
  async function publish() {
    setProblem(undefined)
    try {
      // An account picked earlier stays in the state after switching back to everybody, so it must
      // be left out here for a public release.
      const reader = isForOne ? { principal_id } : {}
      await request.send(
        publishKnowledge,
        { knowledge_id: id, doc_revision: source.doc_revision, hours, ...reader },
        title,
      )
      setReviewed('')
    } catch (error) {
      setProblem(error)
    }
  }
  // The box can't be ticked for a shortened or empty text, nor for one customer before an account
  // is picked, and the button depends on the box.
  const { open, isSending } = request
  return (
    <section className="flex flex-col gap-md" aria-label={t('Approved knowledge publication')}>
      <fieldset disabled={!!open || isSending} className="contents">
        <ChoiceField
          label={t('Publication audience')}
          value={isForOne ? 'one' : 'all'}
          onChange={next => setIsForOne(next === 'one')}
          options={[
            ['all', t('Public')],
            ['one', t('One customer account')],
          ]}
        />
        {isForOne && (
          <>
            <CustomerField
              value={customer_id}
              onChange={next => {
                // Accounts belong to a customer, so another customer drops the picked one. The
                // changed key also makes the account field start afresh.
                setCustomer(next)
                setPrincipal('')
              }}
            />
            {customer_id && (
              <JoinedAccountField
                key={customer_id}
                customer_id={customer_id}
                value={principal_id}
                onChange={setPrincipal}
              />
            )}
          </>
        )}
        <ChoiceField
          label={t('Publication lifetime')}
          value={String(hours)}
          onChange={next => setHours(RELEASE_HOURS.find(each => String(each) === next)!)}
          options={[
            ['24', t('1 day')],
            ['168', t('7 days')],
            ['720', t('30 days')],
          ]}
        />
        <Checkbox
          checked={reviewed === offered}
          onCheckedChange={isChecked => setReviewed(isChecked ? offered : '')}
          disabled={source.isTruncated || !source.text || (isForOne && !principal_id)}
        >
          {t('I reviewed this complete text, audience and expiry.')}
        </Checkbox>
      </fieldset>
      <ErrorNotice error={problem} />
      {open ? (
        <UnconfirmedRequest request={open} />
      ) : (
        <Button busy={isSending} disabled={reviewed !== offered} onClick={publish}>
          {t('Publish approved release')}
        </Button>
      )}
      <p className="type-caption text-muted">
        {isForOne
          ? t('Only the selected customer account can view this release.')
          : t('Everyone can view this text. Pictures and files stay inside.')}
      </p>
    </section>
  )
}
