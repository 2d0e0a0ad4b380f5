import './Packs.css'
import { useState } from 'react'
import { useText } from '#client/automations/packs/copy.ts'
import { createAutomationPack } from '#client/automations/packs/data.ts'
import { useTeamNames } from '#client/automations/packs/useTeamNames.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import type { AutomationRuleItem } from '#common/automations/overview/functions.ts'
import { PACK_TEAMS } from '#common/automations/packs/builtInAutomationPacks.ts'
import type { RecordOf } from '#common/core/records.ts'

interface NewPackProps {
  rules: readonly AutomationRuleItem[]
  onSaved: (pack: RecordOf<'AutomationPack'>) => void
  onClose: () => void
}

export function NewPack({ rules, onSaved, onClose }: NewPackProps) {
  const t = useText()
  const teamName = useTeamNames()
  const request = useRequest('AUTOMATION_RULE', 'new pack')
  const [name, setName] = useState('')
  const [description, setDescription] = useState('')
  const [team, setTeam] = useState('Workspace')
  const [rule_ids, setRuleIds] = useState<string[]>([])
  return (
    <FormDialog
      title={t('New pack')}
      saveLabel={t('Save')}
      canSave={!!name.trim() && rule_ids.length > 0}
      request={request}
      save={async () => {
        onSaved(await request.send(createAutomationPack, { name, description, team, rule_ids }, name))
        toast({ title: t('Automation pack saved') })
      }}
      onClose={onClose}
    >
      <FormField label={t('Name')}>
        <Input dir="auto" maxLength={200} value={name} onChange={event => setName(event.target.value)} />
      </FormField>
      <FormField label={t('Description')}>
        <Textarea
          dir="auto"
          rows={2}
          maxLength={2000}
          value={description}
          onChange={event => setDescription(event.target.value)}
        />
      </FormField>
      <ChoiceField
        label={t('Team')}
        value={team}
        onChange={setTeam}
        options={['Workspace', ...PACK_TEAMS].map(each => [each, teamName(each)])}
      />
      <fieldset className="automation-pack-rules">
        <legend className="rd-label">{t('Automations')}</legend>
        {rules.map(({ id, name }) => (
          <Checkbox
            key={id}
            checked={rule_ids.includes(id)}
            onCheckedChange={isChosen =>
              setRuleIds(isChosen ? [...rule_ids, id] : rule_ids.filter(other => other !== id))
            }
          >
            <bdi>{name}</bdi>
          </Checkbox>
        ))}
      </fieldset>
    </FormDialog>
  )
}
