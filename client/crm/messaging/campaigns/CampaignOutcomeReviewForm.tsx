import { type ReactNode, useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/crm/messaging/campaigns/copy.ts'
import { MessageFacts } from '#client/crm/messaging/campaigns/MessageFacts.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import type { CampaignMessage, TypedOutcome } from '#common/crm/messaging/campaigns/messages.ts'
import { isProviderId } from '#common/usage/smsPanels.ts'

interface CampaignOutcomeReviewFormProps {
  message: CampaignMessage
  /** What it says, if that is not kept. */
  letter?: ReactNode
  /** It was read aloud: then the provider names it in some other way. */
  isSpoken?: boolean
  /** Which message that is, for a request that nobody has confirmed. */
  subject: string
  send: (request: ReturnType<typeof useRequest>, typed: TypedOutcome, isForAll: boolean) => Promise<unknown>
  /** Of so many others nobody knows it either. */
  others?: number
  /** Then what has not left goes out again at once. */
  isRunning?: boolean
  onClose: () => void
}

/** Notes what the provider's own page shows of a message of which nobody knew whether it had left. By itself it sends nothing. */
export function CampaignOutcomeReviewForm({
  message,
  letter,
  isSpoken,
  subject,
  send,
  others = 0,
  isRunning,
  onClose,
}: CampaignOutcomeReviewFormProps) {
  const t = useText()
  const isEmail = message.channel === 'EMAIL'
  const request = useRequest('CAMPAIGN_OUTCOME', subject)
  const [expectedUpdatedAt, setExpected] = useState(message.updatedAt)
  const [outcome, setOutcome] = useState<TypedOutcome['outcome']>('SUBMITTED')
  const [providerMessageId, setProviderId] = useState('')
  const [evidence, setEvidence] = useState('')
  const [confirmedMatch, setConfirmed] = useState(false)
  const [isForAll, setForAll] = useState(false)
  const isStale = expectedUpdatedAt !== message.updatedAt
  const id = providerMessageId.trim()
  const provider = message.panel?.provider
  const isId = isEmail || (!!id && (isSpoken || !provider || isProviderId(provider, id)))
  const changing =
    <Value,>(set: (value: Value) => void) =>
    (value: Value) => {
      set(value)
      setConfirmed(false)
    }
  const typed = {
    expectedUpdatedAt,
    outcome,
    providerMessageId: outcome === 'SUBMITTED' ? id : '',
    evidence: evidence.trim(),
  }
  const isWhole = !!typed.evidence && (outcome === 'NOT_SUBMITTED' || isId)
  return (
    <FormDialog
      title={t('Review send outcome')}
      description={
        isEmail
          ? t('Ask the recipient, or look into the log of the mail server. Saving this sends no new message.')
          : t(
              'Match the original panel, destination, sender, text and send time. Recording this review sends no new message.',
            )
      }
      saveLabel={t('Record outcome and evidence')}
      canSave={!isStale && message.state === 'UNKNOWN' && isWhole && confirmedMatch}
      save={() => send(request, typed, isForAll && outcome === 'NOT_SUBMITTED')}
      request={request}
      note={isRunning && outcome === 'NOT_SUBMITTED' && t('The campaign is still running, and then sends it again.')}
      onClose={onClose}
    >
      <MessageFacts message={message} letter={letter} />
      <ChoiceField
        label={isEmail ? t('What has happened?') : t('Panel review result')}
        value={outcome}
        onChange={changing(setOutcome)}
        options={[
          ['SUBMITTED', isEmail ? t('The email was sent') : t('The panel received this message')],
          ['NOT_SUBMITTED', t('Confirmed the message was not submitted')],
        ]}
      />
      {outcome === 'SUBMITTED' && !isEmail && (
        <FormField
          label={t('Exact provider message ID')}
          error={id && !isId ? t('This does not look like a message ID of the provider.') : undefined}
        >
          <Input
            dir="ltr"
            maxLength={64}
            inputMode={provider === 'FARAPAYAMAK' ? 'numeric' : undefined}
            value={providerMessageId}
            onChange={event => changing(setProviderId)(event.target.value)}
          />
        </FormField>
      )}
      <FormField label={t('Review evidence')}>
        <Textarea
          rows={5}
          dir="auto"
          maxLength={4000}
          value={evidence}
          onChange={event => changing(setEvidence)(event.target.value)}
        />
      </FormField>
      {isStale && (
        <Notice
          action={
            <Button
              type="button"
              size="sm"
              variant="outline"
              onClick={() => {
                setExpected(message.updatedAt)
                setConfirmed(false)
              }}
            >
              {t('Review this current version')}
            </Button>
          }
        >
          {t('The original message changed. Review its current version before a new decision.')}
        </Notice>
      )}
      {others > 0 && outcome === 'NOT_SUBMITTED' && (
        <Checkbox checked={isForAll} onCheckedChange={changing(setForAll)}>
          {t('The same is true of all others whose outcome is unknown: {0}', others)}
        </Checkbox>
      )}
      <Checkbox checked={confirmedMatch} disabled={isStale} onCheckedChange={setConfirmed}>
        {isEmail
          ? t('I have compared the sender, the recipient and the time.')
          : t('I matched the original panel, destination, sender, text and send time, and confirm this outcome.')}
      </Checkbox>
    </FormDialog>
  )
}
