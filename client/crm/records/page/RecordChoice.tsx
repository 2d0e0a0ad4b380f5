import type { ReactNode } from 'react'
import { changeNow } from '#client/crm/records/page/changeNow.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import type { TypedFields } from '#common/crm/records/functions.ts'

interface RecordChoiceProps {
  record_id: string
  field: keyof TypedFields
  value: string | null | undefined
  options: readonly (readonly [value: string, label: string])[]
  /** The button that opens the menu. */
  children: ReactNode
}

/** Changes one thing of a record in its place. */
export function RecordChoice({ record_id, field, value, options, children }: RecordChoiceProps) {
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>{children}</DropdownMenuTrigger>
      <DropdownMenuContent>
        <DropdownMenuRadioGroup
          value={value ?? ''}
          onValueChange={next => next !== value && void changeNow({ record_id, [field]: next })}
        >
          {options.map(([option, label]) => (
            <DropdownMenuRadioItem key={option} value={option}>
              <bdi>{label}</bdi>
            </DropdownMenuRadioItem>
          ))}
        </DropdownMenuRadioGroup>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
