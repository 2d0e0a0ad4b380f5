import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/configuration/copy.ts'
import { WholeNumberInput } from '#client/ui/editors/WholeNumberInput.tsx'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaGrip } from '#client/ui/icons/RiridaGrip.ts'
import { Input } from '#client/ui/kit/Input.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import type { StageDraft } from '#common/crm/configuration/functions.ts'
import { DEAL_CATEGORIES, type DealCategory, recordStatusLabel } from '#common/crm/records/recordLabels.ts'

interface StageFieldsProps {
  stage: StageDraft
  change: (part: Partial<StageDraft>) => void
  /** Missing for the last one that is left. */
  remove?: () => void
}

const certain = { WON: 100, LOST: 0 }

/** One stage of a pipeline, in a line. */
export function StageFields({ stage, change, remove }: StageFieldsProps) {
  const t = useText()
  const { language } = useLanguage()
  const { name, category, probability } = stage
  return (
    <div className="flex items-center gap-sm max-md:flex-wrap max-md:pb-sm">
      <RiridaGrip size={14} aria-hidden className="flex-none text-muted" />
      <Input
        // oxlint-disable-next-line jsx-a11y/no-autofocus -- a new one begins with its name
        autoFocus={!name}
        aria-label={t('Name of the stage')}
        dir="auto"
        maxLength={120}
        className="min-w-0 flex-1 max-md:basis-[calc(100%-22px)]"
        value={name}
        onChange={event => change({ name: event.target.value })}
      />
      <Select
        value={category}
        onValueChange={value => {
          const next = value as DealCategory
          change({ category: next, probability: next === 'OPEN' ? 50 : certain[next] })
        }}
      >
        <SelectTrigger
          aria-label={t('Deals in “{0}” are', name)}
          className="w-[112px] flex-none max-md:ms-[22px] max-md:flex-1"
        >
          <SelectValue />
        </SelectTrigger>
        <SelectContent>
          {DEAL_CATEGORIES.map(category => (
            <SelectItem key={category} value={category}>
              {recordStatusLabel(category, language)}
            </SelectItem>
          ))}
        </SelectContent>
      </Select>
      <span className="flex w-[84px] flex-none items-center gap-xs">
        {category === 'OPEN' && (
          <>
            <WholeNumberInput
              isField
              aria-label={t('Percent of deals in “{0}” that are won', name)}
              max={100}
              value={probability}
              onChange={value => change({ probability: value ?? 0 })}
            />
            {t('%')}
          </>
        )}
      </span>
      <RiridaIconButton type="button" label={t('Remove stage “{0}”', name)} disabled={!remove} onClick={remove}>
        <RiridaClose size={14} />
      </RiridaIconButton>
    </div>
  )
}
