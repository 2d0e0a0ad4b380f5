import { useText } from '#client/automations/packs/copy.ts'
import { readAutomationPatterns } from '#client/automations/packs/data.ts'
import { useTeamNames } from '#client/automations/packs/useTeamNames.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import {
  departmentRecommendations,
  runPatternRecommendations,
  taskPatternRecommendations,
} from '#common/automations/advice/recommendations.ts'
import type { AutomationRuleItem } from '#common/automations/overview/functions.ts'
import { builtInAutomationPacks } from '#common/automations/packs/builtInAutomationPacks.ts'

const most = 3

interface RecommendationsProps {
  rules: readonly AutomationRuleItem[]
  busy: string
  onAdd: (packId: string) => void
}

/** Packs that suit the work of this workspace, each once, with the strongest reason. */
export function Recommendations({ rules, busy, onAdd }: RecommendationsProps) {
  const t = useText()
  const { language } = useLanguage()
  const teamName = useTeamNames()
  const { answer } = useAnswer(() => readAutomationPatterns({}))
  if (!answer) return
  const all = [
    ...taskPatternRecommendations(answer.tasks, language),
    ...runPatternRecommendations(rules, language),
    ...departmentRecommendations(answer.places, language),
  ]
  const found = all.filter(({ packId }, at) => all.findIndex(other => other.packId === packId) === at).slice(0, most)
  if (!found.length) return
  const packs = builtInAutomationPacks(language)
  return (
    <section>
      <SectionHeader title={t('Recommended for you')} />
      <ul>
        {found.map(({ id, title, team, description, confidence, reason, packId }) => (
          <li key={id} className="automation-pack">
            <div>
              <h3>{title}</h3>
              <Badge variant="outline">{teamName(team)}</Badge>
              <Badge variant="secondary">{confidence === 'High' ? t('High confidence') : t('Medium confidence')}</Badge>
            </div>
            <p>{description}</p>
            <p className="type-caption text-muted">{reason}</p>
            <div>
              <Button
                size="sm"
                variant="secondary"
                busy={busy === packId}
                disabled={!!busy && busy !== packId}
                onClick={() => onAdd(packId)}
              >
                {t('Add the {0}', packs.find(pack => pack.id === packId)!.name)}
              </Button>
            </div>
          </li>
        ))}
      </ul>
    </section>
  )
}
