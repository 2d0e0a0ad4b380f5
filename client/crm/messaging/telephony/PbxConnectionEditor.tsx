import { useState } from 'react'
import { useAuth } from '#client/core/session/useAuth.ts'
import { DefinitionDialog } from '#client/crm/configuration/shared/DefinitionDialog.tsx'
import { useDefinition } from '#client/crm/configuration/shared/useDefinition.ts'
import { useText } from '#client/crm/messaging/telephony/copy.ts'
import { configurePbx } from '#client/crm/messaging/telephony/data.ts'
import { OwnerFields } from '#client/crm/records/shared/people/PeopleFields.tsx'
import { WholeNumberInput } from '#client/ui/editors/WholeNumberInput.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { useReview } from '#client/ui/requests/useReview.ts'
import type { RecordOf } from '#common/core/records.ts'

interface PbxConnectionEditorProps {
  /** Missing for a new one. */
  connection?: RecordOf<'PbxConnection'>
  onClose: () => void
}

const KEY_LENGTH = 32

/** Connects a telephone exchange by the bridge beside it, or changes who reads its calls. */
export default function PbxConnectionEditor({ connection, onClose }: PbxConnectionEditorProps) {
  const t = useText()
  const me = useAuth().user?.email ?? ''
  const definition = useDefinition('PbxConnection', connection, now => ({
    instanceId: now?.instanceId ?? '',
    owner_email: now?.owner_email ?? me,
    team_id: now?.team_id ?? null,
    enabled: now?.enabled ?? false,
    recordings: now?.policy.recordings ?? false,
    policyReference: now?.policy.policyReference ?? '',
    visibilityDays: (now?.policy.visibilityDays ?? 30) as number | null,
  }))
  // No device keeps it: it is here as long as the form is open.
  const [secret, setSecret] = useState('')
  const { fields, update, replace, request } = definition
  const { instanceId, owner_email, team_id, enabled, recordings, policyReference, visibilityDays } = fields
  const [isReviewed, setIsReviewed] = useReview(fields, secret)
  const isKeyRight = secret ? secret.trim().length >= KEY_LENGTH : !!connection
  return (
    <DefinitionDialog
      title={connection ? t('Review original PBX configuration') : t('Connect an Asterisk PBX bridge')}
      definition={definition}
      nameLabel={t('PBX name')}
      isKeyGiven
      canSave={
        isReviewed && isKeyRight && !!instanceId.trim() && !!visibilityDays && (!recordings || !!policyReference.trim())
      }
      save={input => {
        const policy = { recordings, policyReference, visibilityDays: visibilityDays! }
        const typed = { ...input, instanceId: instanceId.trim(), owner_email, team_id, enabled, policy }
        return request.send(configurePbx, { ...typed, ...(secret && { secret }) }, input.name)
      }}
      onClose={onClose}
      className="rd-dialog--long md:w-[560px]"
    >
      <FormField
        label={t('Original bridge instance UUID')}
        hint={t('The bridge says one when it starts without its settings.')}
      >
        <Input
          dir="ltr"
          maxLength={36}
          readOnly={!!connection}
          value={instanceId}
          onChange={event => update('instanceId', event.target.value)}
        />
      </FormField>
      <FormField
        label={t('Private bridge signing key')}
        hint={connection ? t('Empty: as before.') : t('At least 32 characters. Nobody can read it here later.')}
      >
        <Input
          type="password"
          dir="ltr"
          autoComplete="new-password"
          maxLength={500}
          value={secret}
          onChange={event => setSecret(event.target.value)}
        />
      </FormField>
      <OwnerFields saved={connection?.owner_email ?? me} value={{ owner_email, team_id }} onChange={replace} />
      <Checkbox checked={enabled} onCheckedChange={is => update('enabled', is)}>
        {t('Enable signed PBX observations')}
      </Checkbox>
      <Checkbox checked={recordings} onCheckedChange={is => update('recordings', is)}>
        {t('Accept recordings under an approved recording policy')}
      </Checkbox>
      {recordings && (
        <>
          <FormField label={t('Approved recording policy reference')}>
            <Input
              dir="auto"
              maxLength={500}
              value={policyReference}
              onChange={event => update('policyReference', event.target.value)}
            />
          </FormField>
          <FormField
            label={t('Recording visibility days')}
            hint={t(
              'Each recording also needs original consent evidence. Visibility limits do not erase native originals or backups.',
            )}
          >
            <WholeNumberInput
              isField
              max={365}
              value={visibilityDays}
              onChange={days => update('visibilityDays', days)}
            />
          </FormField>
        </>
      )}
      <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
        {t('I reviewed this original PBX instance, agent access and recording policy.')}
      </Checkbox>
    </DefinitionDialog>
  )
}
