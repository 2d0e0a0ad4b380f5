/** Values under their names, side by side. */
export const FactRow = ({ facts }: { facts: readonly (readonly [name: string, value: string])[] }) => (
  <dl className="flex flex-wrap gap-x-2xl gap-y-md">
    {facts.map(([name, value]) => (
      <div key={name}>
        <dt className="type-caption text-muted">{name}</dt>
        <dd>
          <bdi>{value || '-'}</bdi>
        </dd>
      </div>
    ))}
  </dl>
)
