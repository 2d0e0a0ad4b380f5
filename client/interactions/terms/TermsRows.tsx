export type TermsRow = [label: string, value: string]

/** Rules beside their names. */
export function TermsRows({ rows }: { rows: readonly TermsRow[] }) {
  return (
    <dl className="grid gap-xs">
      {rows.map(([label, value]) => (
        <div key={label} className="grid gap-x-md md:grid-cols-[240px_minmax(0,1fr)]">
          <dt className="text-muted">{label}</dt>
          <dd>{value}</dd>
        </div>
      ))}
    </dl>
  )
}
