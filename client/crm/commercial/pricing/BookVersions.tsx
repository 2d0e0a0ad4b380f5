import '#client/crm/records/shared/RecordRoute.css'
import { useText } from '#client/crm/commercial/pricing/copy.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import ChoiceMenu from '#client/ui/editors/ChoiceMenu.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface BookVersionsProps {
  /** The newest first. */
  versions: readonly RecordOf<'CrmPriceBookVersion'>[]
  /** What counts today. */
  current: number | undefined
  chosen: number | 'new'
  /** Somebody writes the next one. */
  hasNew: boolean
  onChoose: (version: number | 'new') => void
}

/** So many have room. */
const SHOWN = 3

/** The versions of a price book on a line of time. */
export function BookVersions({ versions, current, chosen, hasNew, onChoose }: BookVersionsProps) {
  const t = useText()
  const { dateOnly } = useCrmFormatters()
  if (!versions.length) return null
  const shown = versions.filter(({ version }, at) => at < SHOWN || version === current || version === chosen)
  const older = versions.filter(each => !shown.includes(each))
  const sayDays = ({ effectiveFrom, effectiveUntil, version }: RecordOf<'CrmPriceBookVersion'>) => {
    if (effectiveUntil) return t('{0} – {1}', dateOnly(effectiveFrom), dateOnly(effectiveUntil))
    return version === current ? t('counts since {0}', dateOnly(effectiveFrom)) : t('from {0}', dateOnly(effectiveFrom))
  }
  return (
    <div className="price-book-route">
      {older.length > 0 && (
        <ChoiceMenu
          value={String(chosen)}
          onChange={version => onChoose(Number(version))}
          options={older.map(each => ({
            value: String(each.version),
            look: `${t('Version {0}', each.version)} · ${sayDays(each)}`,
          }))}
        >
          <Chip>{t('Older versions')}</Chip>
        </ChoiceMenu>
      )}
      <ol className="record-route" aria-label={t('Version')}>
        {shown.toReversed().map(each => {
          const { version } = each
          return (
            <li
              key={version}
              data-past={!!current && version < current ? true : undefined}
              data-chosen={version === chosen || undefined}
              aria-current={version === current ? 'step' : undefined}
            >
              <button type="button" aria-pressed={version === chosen} onClick={() => onChoose(version)}>
                <span>{t('Version {0}', version)}</span>
                <time dateTime={each.effectiveFrom}>{sayDays(each)}</time>
              </button>
            </li>
          )
        })}
        {hasNew && (
          <li data-chosen>
            <div>{t('New version')}</div>
          </li>
        )}
      </ol>
    </div>
  )
}
