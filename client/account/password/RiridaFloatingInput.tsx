import type { ComponentProps } from 'react'
import { FloatingField, type FloatingFieldLook } from '#client/account/password/FloatingField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'

export type RiridaFloatingInputProps = FloatingFieldLook & ComponentProps<'input'>

export const RiridaFloatingInput = (props: RiridaFloatingInputProps) => (
  <FloatingField kind="ririda-floating-input" control={Input} {...props} />
)
