import { useText } from '#client/crm/messaging/telephony/copy.ts'
import { saveCallingPolicy } from '#client/crm/messaging/telephony/data.ts'
import { useCrmPeople } from '#client/crm/records/shared/useCrmPeople.ts'
import { WholeNumberInput } from '#client/ui/editors/WholeNumberInput.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import { CrmCurrentVersionNotice } from '#client/ui/requests/CrmCurrentVersionNotice.tsx'
import { DraftFooter } from '#client/ui/requests/DraftFooter.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import { useReview } from '#client/ui/requests/useReview.ts'
import type { RecordOf } from '#common/core/records.ts'
import { toLatinDigits } from '#common/core/text/numbers.ts'

interface OutboundCallingPolicyFormProps {
  connection: RecordOf<'PbxConnection'>
  /** Missing until somebody has saved one. */
  policy?: RecordOf<'PbxCallingPolicy'>
}

/** How colleagues place calls through one telephone exchange. */
export function OutboundCallingPolicyForm({ connection, policy }: OutboundCallingPolicyFormProps) {
  const t = useText()
  const { people } = useCrmPeople()
  const person = usePersonOf()
  const saved = {
    enabled: policy?.enabled ?? false,
    context: policy?.context ?? '',
    timeoutSeconds: (policy?.timeoutSeconds ?? 30) as number | null,
    agents: policy?.agents ?? [],
  }
  const draft = useCrmDraft('PBX_OUTBOUND_POLICY', saved, connection.id)
  const { enabled, context, timeoutSeconds, agents } = draft.fields
  const [isReviewed, setIsReviewed] = useReview(enabled, context, agents)
  const isWhole =
    /^[\w-]{1,80}$/.test(context) &&
    !!timeoutSeconds &&
    timeoutSeconds >= 10 &&
    agents.every(({ extension }) => /^\d{2,12}$/.test(extension))
  const change = (email: string, extension: string) =>
    draft.update(
      'agents',
      agents.map(agent => (agent.email === email ? { email, extension } : agent)),
    )
  async function submit() {
    const input = { connection_id: connection.id, revision: policy?.record_revision, enabled, context, agents }
    await draft.run(saveCallingPolicy, { ...input, timeoutSeconds: timeoutSeconds! }, connection.name)
  }
  return (
    <form
      className="mb-2xl grid gap-lg"
      aria-label={connection.name}
      onSubmit={event => {
        event.preventDefault()
        if (isReviewed && isWhole) void submit()
      }}
    >
      <h2 className="type-h3">
        <bdi>{connection.name}</bdi>
      </h2>
      {!connection.enabled && <Notice>{t('The connection is disabled. Nobody calls through it.')}</Notice>}
      <CrmCurrentVersionNotice draft={draft} />
      <fieldset disabled={draft.isLocked} className="grid gap-lg">
        <Checkbox checked={enabled} onCheckedChange={is => draft.update('enabled', is)}>
          {t('Enable reviewed click-to-call')}
        </Checkbox>
        <div className="grid gap-lg md:grid-cols-2">
          <FormField
            label={t('Approved PBX dialplan context')}
            error={
              context && !/^[\w-]+$/.test(context) ? t('Latin letters, digits, hyphens and underscores.') : undefined
            }
          >
            <Input
              dir="ltr"
              maxLength={80}
              value={context}
              onChange={event => draft.update('context', event.target.value)}
            />
          </FormField>
          <FormField
            label={t('Ring timeout in seconds')}
            error={timeoutSeconds !== null && timeoutSeconds < 10 ? t('From 10 to 120 seconds.') : undefined}
          >
            <WholeNumberInput
              isField
              max={120}
              value={timeoutSeconds}
              onChange={seconds => draft.update('timeoutSeconds', seconds)}
            />
          </FormField>
        </div>
        {agents.length > 0 && (
          <ul className="grid gap-sm">
            {agents.map(({ email, extension }) => {
              const profile = person(email)
              return (
                <li key={email} className="flex min-h-touch flex-wrap items-center gap-sm">
                  <PersonAvatar profile={profile} size={28} />
                  <bdi className="min-w-0 flex-1 truncate">{profile.name}</bdi>
                  <Input
                    dir="ltr"
                    inputMode="numeric"
                    className="w-[120px]"
                    maxLength={12}
                    placeholder={t('Extension')}
                    aria-label={t('PJSIP extension: {0}', email)}
                    value={extension}
                    onChange={event => change(email, toLatinDigits(event.target.value).replace(/\D/g, ''))}
                  />
                  <RiridaIconButton
                    label={t('Remove colleague')}
                    onClick={() =>
                      draft.update(
                        'agents',
                        agents.filter(agent => agent.email !== email),
                      )
                    }
                  >
                    <CloseGlyph />
                  </RiridaIconButton>
                </li>
              )
            })}
          </ul>
        )}
        <PeopleMultiPicker
          selectionMode="single"
          fitTrigger
          members={people.filter(({ email }) => !agents.some(agent => agent.email === email))}
          selectedEmails={[]}
          ariaLabel={t('Add calling colleague')}
          emptyLabel={t('Add calling colleague')}
          secondaryLabel={t('People who use the CRM')}
          onToggle={email => draft.update('agents', [...agents, { email, extension: '' }])}
        />
        <p className="type-caption text-muted">
          {t(
            'Live setup requires an approved dialplan and customer-leg events on the PBX. The bridge does not redial an uncertain call.',
          )}
        </p>
        <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
          {t('I reviewed the extensions, dialplan and calling permission.')}
        </Checkbox>
      </fieldset>
      <DraftFooter
        draft={draft}
        saveLabel={t('Save calling policy')}
        canSave={isReviewed && isWhole && connection.enabled}
      />
    </form>
  )
}
