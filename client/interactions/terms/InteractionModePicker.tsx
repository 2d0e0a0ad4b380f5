import { useState } from 'react'
import { useText } from '#client/interactions/terms/copy.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { ChoiceCards } from '#client/ui/kit/ChoiceCards.tsx'
import { type InteractionTerms, toControlledTerms, toFullTerms } from '#common/interactions/terms.ts'

interface InteractionModePickerProps {
  terms: InteractionTerms
  /** Without it, it only shows what holds. */
  onChange?: (terms: InteractionTerms) => void
  disabled?: boolean
}

/** Whether everybody of both workspaces takes part, or chosen people. */
export function InteractionModePicker({ terms, onChange, disabled }: InteractionModePickerProps) {
  const t = useText()
  /** What was chosen before a passage through a full connection comes back after it. */
  const [controlled, setControlled] = useState<Partial<InteractionTerms>>(terms.fullInteraction ? {} : terms)

  function choose(mode: 'full' | 'controlled') {
    if ((mode === 'full') === terms.fullInteraction) return
    if (mode === 'full') setControlled(terms)
    onChange?.(mode === 'full' ? toFullTerms(terms) : toControlledTerms(terms, controlled))
  }
  return (
    <ChoiceCards
      label={t('Workspace connection type')}
      value={terms.fullInteraction ? 'full' : 'controlled'}
      onValueChange={choose}
      disabled={disabled || !onChange}
      options={[
        {
          value: 'full',
          title: t('Full member connection'),
          description: t(
            'Every current and future active person joins. Interns appear in spaces and chats while retaining their Intern restrictions.',
          ),
          visual: (
            <span className="col-span-full grid justify-items-start gap-xs">
              <Badge variant="secondary">{t('Best for branches')}</Badge>
              <small className="type-caption text-muted">
                {t('Workspace security roles remain authoritative across the connection.')}
              </small>
            </span>
          ),
        },
        {
          value: 'controlled',
          title: t('Controlled collaboration'),
          description: t('For an external partner: choose specific people, interaction roles, and individual access.'),
        },
      ]}
    />
  )
}
