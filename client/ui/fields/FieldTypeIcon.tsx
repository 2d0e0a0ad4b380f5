import type { CSSProperties } from 'react'
import { customFieldTypeInfo } from '#client/ui/fields/customFieldTypes.ts'
import { RiridaType } from '#client/ui/icons/RiridaType.ts'
import { classNames } from '#client/ui/kit/classNames.ts'

interface FieldTypeIconProps {
  /** The type of a custom field. */
  type: string
  /** In pixels. */
  size?: number
  className?: string
}

export function FieldTypeIcon({ type, size = 16, className }: FieldTypeIconProps) {
  const { icon: Icon = RiridaType, color } = customFieldTypeInfo(type) ?? {}
  return (
    <Icon
      size={size}
      className={classNames('rd-tone-own flex-none', className)}
      style={{ '--tone': color, color: 'var(--tone-text)' } as CSSProperties}
    />
  )
}
