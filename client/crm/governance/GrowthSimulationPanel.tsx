import { useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/governance/copy.ts'
import { publishGrowthDraft, simulateGrowthDraft } from '#client/crm/governance/data.ts'
import { useEntryName } from '#client/crm/governance/useEntryName.ts'
import { allProperties } from '#client/crm/records/shared/fields/useFields.ts'
import { RiridaWand } from '#client/ui/icons/RiridaWand.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { GovernanceStatus } from '#client/ui/requests/GovernanceStatus.tsx'
import { useGovernanceWrite } from '#client/ui/requests/useGovernanceWrite.ts'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import { bringIntoSight } from '#client/ui/viewport/bringIntoSight.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import type { GrowthDraft } from '#common/crm/governance/records.ts'

interface GrowthSimulationPanelProps {
  draftId: string
  onDraft: (id: string) => void
}

/** Chooses a draft, shows what would come of it, and publishes some of that. */
export function GrowthSimulationPanel({ draftId, onDraft }: GrowthSimulationPanelProps) {
  const t = useText()
  const { records: drafts } = useRecords('CrmGrowthDraft', { sort: '-created_date', limit: 500 })
  const draft = drafts.find(({ id }) => id === draftId)
  if (!drafts.length) return null
  return (
    <SettingsPanel
      icon={RiridaWand}
      title={t('Simulate and publish')}
      description={t(
        'Simulation performs no outbound delivery. Publishing creates selected configuration versions; it does not undo earlier actions.',
      )}
    >
      <div className="flex flex-col gap-lg">
        <ChoiceField
          label={t('Configuration draft')}
          placeholder={t('Choose a draft')}
          value={draftId}
          onChange={onDraft}
          options={drafts.map(({ id, name }) => [id, name] as const)}
        />
        {draft && <Simulation key={draft.id} draft={draft} />}
      </div>
    </SettingsPanel>
  )
}

/** What a draft can change, and the draft itself. */
const simulated = ['CrmGrowthDraft', 'CrmProperty', 'CrmScoringRule', 'CrmSegment']

const isSameName = (one: string, other: string) => one.trim().toLowerCase() === other.trim().toLowerCase()

function Simulation({ draft }: { draft: GrowthDraft }) {
  const t = useText()
  const { language } = useLanguage()
  const nameOf = useEntryName()
  const { records: properties } = useRecords('CrmProperty', allProperties)
  const { answer, error, reload } = useAnswer(
    () => simulateGrowthDraft({ draft_id: draft.id }),
    ({ entity }) => simulated.includes(entity),
  )
  const [selected, setSelected] = useState<readonly string[]>([])
  const write = useGovernanceWrite('GROWTH_PUBLISH', draft.id, () => setSelected([]))
  if (!answer) return <UnreadRecords error={error as Error | null} reload={reload} />
  return (
    <form
      ref={bringIntoSight} // whoever has just saved the draft reads what would come of it
      className="flex flex-col gap-lg"
      onSubmit={event => {
        event.preventDefault()
        const { revision } = answer
        void write.run(publishGrowthDraft, { draft_id: draft.id, revision, selected: [...selected] }, draft.name)
      }}
    >
      <fieldset disabled={write.isLocked} className="flex flex-col gap-sm">
        {draft.entries.map(entry => {
          const { key } = entry
          const { matchingCount, problem } = answer.effects.find(each => each.key === key) ?? {}
          const isPublished = draft.published.includes(key)
          const [fa, tr] = problem?.translations ?? []
          const note = isPublished
            ? t('Published')
            : problem
              ? pickLanguageText(language, problem.message, fa ?? problem.message, tr ?? problem.message)
              : matchingCount !== undefined && t('{0} affected', matchingCount)
          const { name } = entry.input
          const isTwice =
            entry.family === 'PROPERTY' &&
            properties.some(each => each.id !== entry.input.id && !each.archived && isSameName(each.name, name))
          return (
            <Checkbox
              key={key}
              checked={isPublished || selected.includes(key)}
              disabled={isPublished || !!problem}
              onCheckedChange={isChosen =>
                setSelected(now => [...now.filter(each => each !== key), ...(isChosen ? [key] : [])])
              }
            >
              {nameOf(entry)} <span className={problem && !isPublished ? 'text-danger' : 'text-muted'}>{note}</span>
              {isTwice && !isPublished && (
                <span className="block text-warning">{t('There is a property named “{0}” already.', name)}</span>
              )}
            </Checkbox>
          )
        })}
      </fieldset>
      <GovernanceStatus write={write} />
      {!write.request.open && (
        <Button className="self-end" busy={write.request.isSending} disabled={!selected.length}>
          {t('Publish selected changes')}
        </Button>
      )}
    </form>
  )
}
