import type { ComponentProps } from 'react'
import { InputFrame } from '#client/account/password/InputFrame.tsx'
import { useText } from '#client/account/sign-in/copy.ts'
import { RiridaMail } from '#client/ui/icons/RiridaMail.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'

export function EmailField({ error, ...props }: ComponentProps<'input'> & { error?: string }) {
  const t = useText()
  return (
    <FormField label={t('Email')} error={error}>
      <InputFrame icon={RiridaMail}>
        <Input type="email" autoComplete="username" {...props} />
      </InputFrame>
    </FormField>
  )
}
