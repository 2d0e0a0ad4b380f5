import { useState } from 'react'
import { Link } from 'react-router'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { CustomerNotice } from '#client/crm/portal/shared/CustomerNotice.tsx'
import { InviteFirst } from '#client/crm/portal/shared/InviteFirst.tsx'
import { useOtherKeeper } from '#client/crm/portal/shared/useOtherKeeper.ts'
import { useText } from '#client/crm/surveys/copy.ts'
import { inviteToSurvey, surveyChoices } from '#client/crm/surveys/data.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'

interface SurveyDialogProps {
  record_id: string
  customer_id: string
  onClose: () => void
}

/** While nobody has said that they want such messages. Only whoever looks after the customer notes that they do. */
function PermissionFirst({ customer_id }: { customer_id: string }) {
  const t = useText()
  const keeper = useOtherKeeper(customer_id)
  const reason = t('Nobody who has joined permits service messages by email.')
  if (!keeper) return <CustomerNotice customer_id={customer_id}>{reason}</CustomerNotice>
  return (
    <Notice>
      {reason} {t('If they do, {0}, who looks after the customer, can record it.', keeper)}
    </Notice>
  )
}

/** Asks one account of a customer to rate something. */
export function SurveyDialog({ record_id, customer_id, onClose }: SurveyDialogProps) {
  const t = useText()
  const { answer, error, reload } = useAnswer(
    () => surveyChoices({ record_id, __fresh: true }),
    ({ entity }) => entity === 'CrmCustomer' || entity === 'Form' || entity === 'CrmConsent',
  )
  const request = useRequest('CRM_SURVEY', record_id)
  const { forms = [], audiences = [] } = answer ?? {}
  const willing = audiences.filter(({ isPermitted }) => isPermitted)
  const [chosen, setChosen] = useState({ form: '', account: '' })
  const form = forms.find(({ id }) => id === chosen.form) ?? (forms.length === 1 ? forms[0] : undefined)
  const account = willing.find(({ id }) => id === chosen.account) ?? (willing.length === 1 ? willing[0] : undefined)
  const [days, setDays] = useState<7 | 30>(7)
  return (
    <FormDialog
      title={t('Invite to a survey')}
      description={t('The customer fills it in once, on a page of their own.')}
      saveLabel={t('Invite')}
      canSave={!!form && !!account}
      request={request}
      save={() =>
        request.send(inviteToSurvey, { record_id, form_id: form!.id, principal_id: account!.id, days }, form!.name)
      }
      onClose={onClose}
    >
      <ErrorNotice error={error} onRetry={reload} />
      {answer && !forms.length && (
        <Notice
          action={
            <Link className="font-medium text-primary" to={createPageUrl('Forms')}>
              {t('Forms')}
            </Link>
          }
        >
          {t('First publish a form with a rating, and without files or signatures.')}
        </Notice>
      )}
      {answer && !audiences.length && <InviteFirst customer_id={customer_id} />}
      {audiences.length > 0 && !willing.length && <PermissionFirst customer_id={customer_id} />}
      <ChoiceField
        label={t('Form')}
        placeholder={t('Choose a form')}
        value={form?.id ?? ''}
        onChange={form => setChosen({ ...chosen, form })}
        options={forms.map(({ id, name }) => [id, name] as const)}
      />
      <ChoiceField
        label={t('Joined customer account')}
        placeholder={t('Choose account')}
        value={account?.id ?? ''}
        onChange={account => setChosen({ ...chosen, account })}
        options={willing.map(({ id, label, email }) => [id, email ? `${label} · ${email}` : label] as const)}
      />
      <ChoiceField
        label={t('Open for')}
        value={String(days)}
        onChange={next => setDays(next === '30' ? 30 : 7)}
        options={[
          ['7', t('7 days')],
          ['30', t('30 days')],
        ]}
      />
    </FormDialog>
  )
}
