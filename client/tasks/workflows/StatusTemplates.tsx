import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/workflows/copy.ts'
import { normalizeStatusRows, statusListSignature, type StatusRow } from '#client/tasks/workflows/statusRows.ts'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { BUILTIN_STATUS_TEMPLATES, localizedStatusTemplateName } from '#common/tasks/statusTemplates.ts'

const templates = BUILTIN_STATUS_TEMPLATES.map(template => {
  const rows = normalizeStatusRows(template.statuses)
  return { ...template, rows, signature: statusListSignature(rows) }
})

interface StatusTemplatesProps {
  rows: StatusRow[]
  onChoose: (rows: StatusRow[]) => void
}

/** Which template the statuses are, if any, and all others to take instead. */
export function StatusTemplates({ rows, onChoose }: StatusTemplatesProps) {
  const t = useText()
  const { language } = useLanguage()
  const signature = statusListSignature(rows)
  return (
    <Select
      value={templates.find(template => template.signature === signature)?.id ?? ''}
      onValueChange={id => onChoose(templates.find(template => template.id === id)!.rows)}
    >
      <SelectTrigger aria-label={t('Status templates')} className="mt-md">
        <SelectValue placeholder={t('Start from a template')} />
      </SelectTrigger>
      <SelectContent>
        {templates.map(template => (
          <SelectItem key={template.id} value={template.id}>
            <span className="flex items-center gap-sm">
              {localizedStatusTemplateName(template, language)}
              <span className="flex gap-xs" aria-hidden>
                {template.rows.map(({ value, color }) => (
                  <i key={value} className="size-[7px] rounded-full" style={{ background: color }} />
                ))}
              </span>
            </span>
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  )
}
