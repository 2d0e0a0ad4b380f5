import { useState } from 'react'
import { FloatingPasswordInput } from '#client/account/password/FloatingPasswordInput.tsx'
import { PasswordStrengthShield } from '#client/account/password/PasswordStrengthShield.tsx'
import { RiridaFloatingInput } from '#client/account/password/RiridaFloatingInput.tsx'
import { RiridaFloatingTextarea } from '#client/account/password/RiridaFloatingTextarea.tsx'
import { PasswordInput } from '#client/account/shared/password/PasswordInput.tsx'
import { PasswordStrengthChecklist } from '#client/account/shared/password/PasswordStrengthChecklist.tsx'
import { RiridaMail } from '#client/ui/icons/RiridaMail.ts'
import { RiridaRoles } from '#client/ui/icons/RiridaRoles.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { sampleText as say } from '#client/ui/kit/sampleText.ts'

export default function Passwords() {
  const [password, setPassword] = useState('ferry-at-dawn')
  const [repeated, setRepeated] = useState('ferry')
  const wrong = say('This is not the address.', 'این نشانی درست نیست.', 'Bu adres doğru değil.')
  return (
    <div className="grid items-start gap-x-xl gap-y-lg md:grid-cols-3">
      <FormField label={say('New password', 'رمز تازه', 'Yeni şifre')}>
        <PasswordInput icon={RiridaRoles} value={password} onChange={event => setPassword(event.target.value)} />
      </FormField>
      <FloatingPasswordInput
        className="md:mt-xl"
        label={say('Repeat it', 'تکرار رمز', 'Tekrar')}
        value={repeated}
        onChange={event => setRepeated(event.target.value)}
        required
      />
      <PasswordStrengthShield password={password} />
      <PasswordStrengthChecklist
        password={password}
        confirmPassword={repeated}
        includeMatch
        includeDifferent
        currentPassword="ferry-at-dawn"
      />
      <PasswordStrengthChecklist password={password} appearance="chips" className="md:col-span-2" />
      <RiridaFloatingInput label={say('Email', 'ایمیل', 'E-posta')} icon={RiridaMail} type="email" />
      <RiridaFloatingInput
        label={say('Email', 'ایمیل', 'E-posta')}
        icon={RiridaMail}
        error={wrong}
        defaultValue="sara"
      />
      <RiridaFloatingInput label={say('Name', 'نام', 'Ad')} successText="✓" defaultValue="Sara" />
      <RiridaFloatingTextarea
        label={say('Message', 'پیام', 'Mesaj')}
        helperText={say('Optional', 'اختیاری', 'İsteğe bağlı')}
      />
    </div>
  )
}
