import { type Language, pickLanguageText } from '#common/core/text/language.ts'

const names: Record<string, [persian: string, turkish: string] | undefined> = {
  owner: ['مالک', 'Sahip'],
  admin: ['مدیر', 'Yönetici'],
  user: ['کاربر', 'Kullanıcı'],
  member: ['عضو', 'Üye'],
  'limited member': ['عضو محدود', 'Sınırlı üye'],
  intern: ['کارآموز', 'Stajyer'],
  guest: ['مهمان', 'Misafir'],
  'team lead': ['سرپرست تیم', 'Ekip lideri'],
  'email only': ['فقط ایمیل', 'Yalnızca e-posta'],
}

/** What a role is called on the screen. A name that people have thought of themselves stays as it is. */
export function localizedRoleName(name: string | null | undefined, language: Language) {
  const own = (name ?? '').trim()
  return pickLanguageText(language, own, ...(names[own.toLowerCase()] ?? [own, own]))
}
