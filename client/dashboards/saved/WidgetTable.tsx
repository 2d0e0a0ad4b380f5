import '#client/dashboards/saved/saved.css'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/dashboards/saved/copy.ts'
import type { WidgetGroup } from '#client/dashboards/saved/useWidgetGroups.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

interface WidgetTableProps {
  groups: WidgetGroup[]
  onSelect: (id: string) => void
}

export function WidgetTable({ groups, onSelect }: WidgetTableProps) {
  const t = useText()
  const { language } = useLanguage()
  return (
    <table className="saved-widget-table">
      <thead>
        <tr>
          <th scope="col">{t('Group')}</th>
          <th scope="col">{t('Count')}</th>
        </tr>
      </thead>
      <tbody>
        {groups.map(({ id, name, value }) => (
          <tr key={id}>
            <th scope="row" dir="auto">
              {name}
            </th>
            <td>
              <button
                type="button"
                onClick={() => onSelect(id)}
                aria-label={`${name}: ${formatNumber(value, language)}`}
              >
                {formatNumber(value, language)}
              </button>
            </td>
          </tr>
        ))}
      </tbody>
    </table>
  )
}
