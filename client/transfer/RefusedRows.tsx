import { useText } from '#client/transfer/copy.ts'

interface RefusedRowsProps {
  rows: readonly { line?: number; title: string; reason: string }[]
  /** There may be more than are listed. */
  count: number
}

/** What of a file could not be imported, and why. */
export function RefusedRows({ rows, count }: RefusedRowsProps) {
  const t = useText()
  if (!count) return null
  return (
    <details className="mt-sm">
      <summary>{t('Not imported: {0}', count)}</summary>
      <ul className="mt-sm grid max-h-[320px] gap-xs overflow-y-auto">
        {rows.map(({ line, title, reason }, at) => (
          <li key={at}>
            {!!line && `${t('Line {0}', line)} · `}
            {title && <bdi>{title} · </bdi>}
            {reason}
          </li>
        ))}
        {count > rows.length && <li>…</li>}
      </ul>
    </details>
  )
}
