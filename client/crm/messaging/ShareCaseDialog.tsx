import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/crm/messaging/copy.ts'
import { sharePortalCase } from '#client/crm/messaging/data.ts'
import { nameOfAccount } from '#client/crm/messaging/shared/usePortalAccounts.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { useReview } from '#client/ui/requests/useReview.ts'
import type { PortalAccount } from '#common/crm/messaging/functions.ts'
import { SHARE_HOURS, type ShareHours } from '#common/crm/messaging/lifetimes.ts'

interface ShareCaseDialogProps {
  record_id: string
  accounts: PortalAccount[]
  onClose: () => void
}

/** Lets one person outside follow a ticket under a name of its own. */
export function ShareCaseDialog({ record_id, accounts, onClose }: ShareCaseDialogProps) {
  const t = useText()
  const request = useRequest('PORTAL_CASE_SHARE', record_id)
  const [principal_id, setPrincipal] = useState(accounts.length === 1 ? accounts[0]!.id : '')
  const [label, setLabel] = useState('')
  const [hours, setHours] = useState<ShareHours>(168)
  const [can_reply, setCanReply] = useState(true)
  const [isReviewed, setIsReviewed] = useReview(principal_id, label, hours, can_reply)
  const names = { 24: t('1 day'), 168: t('7 days'), 720: t('30 days') }
  return (
    <FormDialog
      title={t('Review case audience')}
      description={t(
        'Sharing includes the outward label, current status and reviewed messages for this audience. Internal descriptions and notes remain private.',
      )}
      saveLabel={t('Share this case')}
      canSave={isReviewed && !!principal_id && !!label.trim()}
      save={() => request.send(sharePortalCase, { record_id, principal_id, label, hours, can_reply }, label)}
      request={request}
      onClose={onClose}
    >
      <p className="type-caption text-muted">
        {t('If this account has followed the ticket before, its messages and files are there again.')}
      </p>
      <ChoiceField
        label={t('Joined customer account')}
        placeholder={t('Choose account')}
        value={principal_id}
        onChange={setPrincipal}
        options={accounts.map(account => [account.id, nameOfAccount(account)] as const)}
      />
      <FormField label={t('Customer-facing title')}>
        <Input dir="auto" maxLength={200} value={label} onChange={event => setLabel(event.target.value)} />
      </FormField>
      <ChoiceField
        label={t('Access lifetime')}
        value={String(hours)}
        onChange={next => setHours(SHARE_HOURS.find(each => String(each) === next)!)}
        options={SHARE_HOURS.map(each => [String(each), names[each]] as const)}
      />
      <Checkbox checked={can_reply} onCheckedChange={setCanReply}>
        {t('This audience can reply to this case.')}
      </Checkbox>
      <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
        {t('I reviewed the case, customer account, outward title and reply permission.')}
      </Checkbox>
    </FormDialog>
  )
}
