import '#client/dashboards/saved/saved.css'
import { useText } from '#client/dashboards/saved/copy.ts'
import type { WidgetGroup } from '#client/dashboards/saved/useWidgetGroups.ts'

interface WidgetTableProps {
  groups: WidgetGroup[]
  /** Of amounts, their currency. */
  currency?: string
  onSelect: (id: string) => void
}

export function WidgetTable({ groups, currency, onSelect }: WidgetTableProps) {
  const t = useText()
  return (
    <table className="saved-widget-table">
      <thead>
        <tr>
          <th scope="col">{t('Group')}</th>
          <th scope="col">{currency ?? t('Count')}</th>
        </tr>
      </thead>
      <tbody>
        {groups.map(({ id, name, text }) => (
          <tr key={id}>
            <th scope="row">
              <bdi>{name}</bdi>
            </th>
            <td>
              <button type="button" onClick={() => onSelect(id)} aria-label={`${name}: ${text}`}>
                <bdi dir="ltr">{text}</bdi>
              </button>
            </td>
          </tr>
        ))}
      </tbody>
    </table>
  )
}
