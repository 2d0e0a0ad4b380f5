import { useText } from '#client/console/operations/copy.ts'

/** Values with their names, one below the other. */
export function Facts({ facts }: { facts: readonly (readonly [name: string, value: string])[] }) {
  const t = useText()
  return (
    <dl className="grid gap-md">
      {facts.map(([name, value]) => (
        <div key={name} className="flex justify-between gap-md">
          <dt className="text-muted">{name}</dt>
          <dd>
            <bdi>{value || t('Not available')}</bdi>
          </dd>
        </div>
      ))}
    </dl>
  )
}
