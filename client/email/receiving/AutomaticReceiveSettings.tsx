import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { nameOfFolder } from '#client/email/actions/nameOfFolder.ts'
import { useText } from '#client/email/receiving/copy.ts'
import { saveReceiveSettings, useReceiveStatus } from '#client/email/receiving/data.ts'
import { AccessCheckStatus } from '#client/email/shared/AccessCheckStatus.tsx'
import { describeEmailError } from '#client/email/shared/describeEmailError.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'

interface AutomaticReceiveSettingsProps {
  mailboxId: string
  onSaved?: () => void
  onClose: () => void
}

export default function AutomaticReceiveSettings({ mailboxId, onSaved, onClose }: AutomaticReceiveSettingsProps) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const { answer, error, reload } = useReceiveStatus(mailboxId)
  const request = useRequest('EMAIL_SYNC', mailboxId, onSaved)
  const [chosen, setChosen] = useState<boolean>()
  /** What the person has seen when they began to change it. */
  const [seen, setSeen] = useState(answer)
  const { revision = 0, reviewScope, state, code } = seen ?? answer ?? {}
  // Who opens this after a pause mostly wants it to go on.
  const isOn = chosen ?? (answer ? answer.enabled || state === 'PAUSED' : false)
  const isResumed = isOn && state === 'PAUSED'
  return (
    <FormDialog
      title={t('Automatic receive settings')}
      description={isResumed && t('Receiving is paused. New mail comes in again once you resume it.')}
      saveLabel={isResumed ? t('Resume receiving') : t('Save')}
      canSave={!!answer?.canConfigure && (isOn !== answer.enabled || state === 'PAUSED')}
      request={request}
      save={() =>
        request.send(saveReceiveSettings, {
          connection_id: mailboxId,
          enabled: isOn,
          revision,
          connection_revision: reviewScope!.connectionRevision,
        })
      }
      onClose={onClose}
    >
      {!answer ? (
        <AccessCheckStatus error={error} reload={reload} />
      ) : (
        <>
          {code && <Notice>{describeEmailError(code, language)}</Notice>}
          <Checkbox
            checked={isOn}
            onCheckedChange={isOn => {
              setSeen(seen ?? answer)
              setChosen(isOn)
            }}
          >
            {t('Receive automatically')}
          </Checkbox>
          <p>
            {isOn
              ? t('New mail comes by itself, and old mail since the chosen day.')
              : t('What is already here stays.')}
          </p>
          <ul>
            {reviewScope!.selectedFolders.map(path => (
              <li key={path}>
                <bdi>{nameOfFolder({ name: path }, language)}</bdi>
              </li>
            ))}
          </ul>
          {reviewScope!.historySince && <p>{t('Since {0}', formatDate(reviewScope!.historySince))}</p>}
          <p className="text-muted">{t('Folders and beginning are chosen in the connection of the mailbox.')}</p>
        </>
      )}
    </FormDialog>
  )
}
