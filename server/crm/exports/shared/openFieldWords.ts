import { currencyName } from '#common/core/currencies.ts'
import { toDecimal } from '#common/core/decimals.ts'
import { intlFormatterPool } from '#common/core/text/intlFormatterPool.ts'
import type { Language } from '#common/core/text/language.ts'
import { productKindLabel } from '#common/crm/products/productKindLabel.ts'
import { categoryPath } from '#common/crm/properties/categoryPath.ts'
import type { PropertyMoney, PropertyPlace } from '#common/crm/properties/propertyTypes.ts'
import type { CrmField } from '#common/crm/records/fields.ts'
import { recordStatusLabel } from '#common/crm/records/recordLabels.ts'
import type { Reading } from '#server/core/feature.ts'
import { textIn } from '#server/crm/exports/copy.ts'

/** In whose words a file is written, and by which clocks. */
export interface Reader {
  language: Language
  timeZone: string
}

const all = { limit: 2000 }

/** An import takes a list apart at these signs, but not between quotes. */
const quoteLabel = (label: string) => (label.includes('"') ? `'${label}'` : /[,;|']/.test(label) ? `"${label}"` : label)

/**
 * Says what a field holds as a cell of a table: words as people read them, but days and numbers so that programs count with them.
 * Customers and references stand in `names`, by their ids.
 */
export async function openFieldWords({ language, timeZone }: Reader, c: Reading) {
  const t = textIn(language)
  const [pipelines, queues, teams, formerTeams, stages, territories] = await Promise.all([
    c.list('CrmPipeline', all),
    c.list('CrmQueue', all),
    c.list('Team', all),
    c.list('CrmFormerTeam', all),
    c.list('CrmLifecycleStage', all),
    c.list('CrmTerritory', all),
  ])
  const named = [
    ...pipelines,
    ...pipelines.flatMap(each => each.stages),
    ...queues,
    ...teams,
    ...stages,
    ...territories,
  ]
  const known = new Map([
    ...formerTeams.map(({ team_id, name }) => [team_id, name] as const),
    ...named.map(({ id, name }) => [id, name] as const),
  ])
  const clock = intlFormatterPool.dateTimeFormatter('sv', { dateStyle: 'short', timeStyle: 'short', timeZone })

  return ({ type, own }: CrmField, value: unknown, names: ReadonlyMap<string, string>): string => {
    if (value === null || value === undefined || value === '') return ''
    switch (type) {
      case 'flag':
        return value === 'false' || !value ? t('No') : t('Yes')
      case 'choice':
        return categoryPath(own?.schema ?? {}, value as string)
      case 'choices':
        return (value as string[]).map(quoteLabel).join(', ')
      case 'word':
        return value === 'GOODS' || value === 'SERVICE'
          ? productKindLabel(value, language)
          : recordStatusLabel(value as string, language)
      case 'price': {
        const { amount, currency, unit } = value as PropertyMoney
        return `${amount} ${currencyName(unit === 'TOMAN' ? unit : currency, language)}`
      }
      case 'place': {
        const { latitude, longitude } = value as PropertyPlace
        return `${latitude}, ${longitude}`
      }
      case 'reference':
        return names.get((value as { id: string }).id) ?? ''
      case 'customer':
        return names.get(value as string) ?? ''
      case 'team':
      case 'pipeline':
      case 'stage':
      case 'queue':
      case 'lifecycle':
      case 'territory':
        return known.get(value as string) ?? ''
      case 'instant':
        return clock.format(new Date(value as string))
      default:
        return typeof value === 'number' ? toDecimal(value) : String(value as string)
    }
  }
}
