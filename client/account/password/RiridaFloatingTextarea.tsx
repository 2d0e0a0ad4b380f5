import type { ComponentProps } from 'react'
import { FloatingField, type FloatingFieldLook } from '#client/account/password/FloatingField.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'

type RiridaFloatingTextareaProps = Omit<FloatingFieldLook, 'icon'> & ComponentProps<'textarea'>

export const RiridaFloatingTextarea = (props: RiridaFloatingTextareaProps) => (
  <FloatingField kind="ririda-floating-textarea" control={Textarea} rows={4} {...props} />
)
