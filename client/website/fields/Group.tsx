import { type ReactNode, useId } from 'react'

/** Fields that belong together, such as those of one step. */
export function Group({ title, children }: { title: string; children: ReactNode }) {
  const id = useId()
  return (
    <fieldset aria-labelledby={id} className="flex flex-col gap-md rounded-md bg-surface-2 p-lg">
      <div id={id} className="type-h3">
        <bdi>{title}</bdi>
      </div>
      {children}
    </fieldset>
  )
}
