import { pickLanguageText, type Language } from '#common/core/text/language.ts'
import { toLatinDigits } from '#common/core/text/numbers.ts'

export interface PhoneCountry {
  /** Of two letters. */
  code: string
  callingCode: string
  name: string
  persianName: string
  /** How many digits a mobile number has there, without the calling code and a leading 0. */
  lengths: readonly number[]
}

const rows: [code: string, callingCode: string, name: string, persianName: string, ...lengths: number[]][] = [
  ['IR', '+98', 'Iran', 'ایران', 10],
  ['AF', '+93', 'Afghanistan', 'افغانستان', 9],
  ['TJ', '+992', 'Tajikistan', 'تاجیکستان', 9],
  ['TR', '+90', 'Türkiye', 'ترکیه', 10],
  ['AE', '+971', 'United Arab Emirates', 'امارات متحده عربی', 9],
  ['IQ', '+964', 'Iraq', 'عراق', 10],
  ['SA', '+966', 'Saudi Arabia', 'عربستان سعودی', 9],
  ['QA', '+974', 'Qatar', 'قطر', 8],
  ['KW', '+965', 'Kuwait', 'کویت', 8],
  ['OM', '+968', 'Oman', 'عمان', 8],
  ['BH', '+973', 'Bahrain', 'بحرین', 8],
  ['AZ', '+994', 'Azerbaijan', 'آذربایجان', 9],
  ['AM', '+374', 'Armenia', 'ارمنستان', 8],
  ['GE', '+995', 'Georgia', 'گرجستان', 9],
  ['PK', '+92', 'Pakistan', 'پاکستان', 10],
  ['IN', '+91', 'India', 'هند', 10],
  ['US', '+1', 'United States', 'ایالات متحده', 10],
  ['CA', '+1', 'Canada', 'کانادا', 10],
  ['GB', '+44', 'United Kingdom', 'بریتانیا', 10],
  ['DE', '+49', 'Germany', 'آلمان', 10, 11],
  ['FR', '+33', 'France', 'فرانسه', 9],
  ['SE', '+46', 'Sweden', 'سوئد', 9],
  ['NO', '+47', 'Norway', 'نروژ', 8],
  ['DK', '+45', 'Denmark', 'دانمارک', 8],
  ['NL', '+31', 'Netherlands', 'هلند', 9],
  ['CH', '+41', 'Switzerland', 'سوئیس', 9],
  ['AT', '+43', 'Austria', 'اتریش', 10, 11],
  ['IT', '+39', 'Italy', 'ایتالیا', 9, 10],
  ['ES', '+34', 'Spain', 'اسپانیا', 9],
  ['PT', '+351', 'Portugal', 'پرتغال', 9],
  ['AU', '+61', 'Australia', 'استرالیا', 9],
  ['NZ', '+64', 'New Zealand', 'نیوزیلند', 8, 9, 10],
  ['JP', '+81', 'Japan', 'ژاپن', 10],
  ['CN', '+86', 'China', 'چین', 11],
  ['RU', '+7', 'Russia', 'روسیه', 10],
  ['UA', '+380', 'Ukraine', 'اوکراین', 9],
  ['KZ', '+7', 'Kazakhstan', 'قزاقستان', 10],
  ['UZ', '+998', 'Uzbekistan', 'ازبکستان', 9],
  ['TM', '+993', 'Turkmenistan', 'ترکمنستان', 8],
  ['KG', '+996', 'Kyrgyzstan', 'قرقیزستان', 9],
]

export const SMS_COUNTRIES = rows.map(([code, callingCode, name, persianName, ...lengths]): PhoneCountry => ({
  code,
  callingCode,
  name,
  persianName,
  lengths,
}))
const iran = SMS_COUNTRIES[0]!

export const findPhoneCountry = (code: string) => SMS_COUNTRIES.find(country => country.code === code) ?? iran

export const phoneDigits = (text?: string) => toLatinDigits(text).replace(/\D/g, '')
const prefixOf = ({ callingCode }: PhoneCountry) => callingCode.slice(1)

const byLongestCode = SMS_COUNTRIES.toSorted((one, other) => other.callingCode.length - one.callingCode.length)

/** The country of an international number. */
export function guessPhoneCountry(text?: string) {
  const digits = phoneDigits(text).replace(/^00/, '')
  return byLongestCode.find(country => digits.startsWith(prefixOf(country))) ?? iran
}

/** Whether it is written with its calling code. */
export const isInternational = (text = '') => /^\s*(\+|00)/.test(toLatinDigits(text))

/** What follows the calling code, if the digits begin with one: national numbers may begin with the same digits. */
function withoutCallingCode(text: string | undefined, country: PhoneCountry) {
  const digits = phoneDigits(text).replace(isInternational(text) ? /^00/ : '', '')
  const rest = digits.slice(prefixOf(country).length)
  const isCode = isInternational(text) || country.lengths.includes(rest.length)
  return digits.startsWith(prefixOf(country)) && rest && isCode ? rest : undefined
}

/** The number as people write it at home, without the 0 that it begins with there. */
export const nationalPhonePart = (text?: string, country = iran) =>
  (withoutCallingCode(text, country) ?? phoneDigits(text)).replace(/^0/, '')

/** As +905320001122, or nothing if there is no digit. */
export function internationalPhone(text?: string, country = iran) {
  const digits = phoneDigits(text)
  if (!digits) return ''
  if (isInternational(text)) return `+${digits.replace(/^00/, '')}`
  return `${country.callingCode}${nationalPhonePart(text, country)}`
}

export function isValidMobileNumber(text?: string, country = iran) {
  const number = internationalPhone(text, country)
  if (!/^\+[1-9]\d{7,14}$/.test(number)) return false
  if (number.startsWith('+98')) return /^\+989\d{9}$/.test(number)
  const national = number.slice(country.callingCode.length)
  if (country.callingCode === '+1') return /^[2-9]\d{9}$/.test(national)
  return /^(?!(\d)\1*$)[1-9]\d{5,11}$/.test(national)
}

/** Whether people mean this international number, however they have written it. */
export function isSameNumber(text: string, international: string) {
  const digits = phoneDigits(text).replace(/^0+/, '')
  return digits.length > 6 && international.endsWith(digits)
}

let turkishNames: Intl.DisplayNames | undefined
const turkishNameOf = (code: string) =>
  (turkishNames ??= new Intl.DisplayNames('tr', { type: 'region' })).of(code) ?? code

export const phoneCountryName = ({ code, name, persianName }: PhoneCountry, language: Language) =>
  pickLanguageText(language, name, persianName, turkishNameOf(code))

const fold = (text: string) =>
  toLatinDigits(text)
    .trim()
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .toLowerCase()
    .replaceAll('ي', 'ی')
    .replaceAll('ك', 'ک')

export function searchCountries(query: string, countries = SMS_COUNTRIES) {
  const wanted = fold(query)
  return countries.filter(({ code, callingCode, name, persianName }) =>
    fold([code, callingCode, name, persianName, turkishNameOf(code)].join(' ')).includes(wanted),
  )
}
