/*
 * Describes each type of custom field by its icon, colour and labels in three languages, in one
 * table under the key of the type. The `type` helper builds the entries and turns colour names
 * into their values, and `CustomFieldType` is derived from the keys, so a new entry extends it by
 * itself. Lookups accept any string: `customFieldTypeInfo` answers undefined for an unknown key,
 * and `getFieldTypeLabel` then falls back to the key. The order in the source matters, because the
 * table is built while the module loads.
 */
import { getUiLanguage } from '#client/core/text/uiCopy.ts'
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { RiridaAlignLeft } from '#client/ui/icons/RiridaAlignLeft.ts'
import { RiridaBarChart } from '#client/ui/icons/RiridaBarChart.ts'
import { RiridaCalculator } from '#client/ui/icons/RiridaCalculator.ts'
import { RiridaChannels } from '#client/ui/icons/RiridaChannels.ts'
import { RiridaChart } from '#client/ui/icons/RiridaChart.ts'
import { RiridaCursor } from '#client/ui/icons/RiridaCursor.ts'
import { RiridaDollar } from '#client/ui/icons/RiridaDollar.ts'
import { RiridaDomain } from '#client/ui/icons/RiridaDomain.ts'
import { RiridaLanguages } from '#client/ui/icons/RiridaLanguages.ts'
import { RiridaLink } from '#client/ui/icons/RiridaLink.ts'
import { RiridaList } from '#client/ui/icons/RiridaList.ts'
import { RiridaLocation } from '#client/ui/icons/RiridaLocation.ts'
import { RiridaMail } from '#client/ui/icons/RiridaMail.ts'
import { RiridaPen } from '#client/ui/icons/RiridaPen.ts'
import { RiridaPhone } from '#client/ui/icons/RiridaPhone.ts'
import { RiridaPlainCalendar } from '#client/ui/icons/RiridaPlainCalendar.ts'
import { RiridaPlainChat } from '#client/ui/icons/RiridaPlainChat.ts'
import { RiridaPlainPeople } from '#client/ui/icons/RiridaPlainPeople.ts'
import { RiridaPlainTasks } from '#client/ui/icons/RiridaPlainTasks.ts'
import { RiridaShirt } from '#client/ui/icons/RiridaShirt.ts'
import { RiridaSmile } from '#client/ui/icons/RiridaSmile.ts'
import { RiridaStar } from '#client/ui/icons/RiridaStar.ts'
import { RiridaTag } from '#client/ui/icons/RiridaTag.ts'
import { RiridaThumbsUp } from '#client/ui/icons/RiridaThumbsUp.ts'
import { RiridaType } from '#client/ui/icons/RiridaType.ts'
import { RiridaUpload } from '#client/ui/icons/RiridaUpload.ts'
import { pickLanguageText } from '#common/core/text/language.ts'

interface CustomFieldTypeInfo {
  /**
   * The icon component itself, not an element, so whoever draws it chooses its props.
   */
  icon: RiridaIcon
  /**
   * The finished hex value. The names in `colors` are used only while the table is written.
   */
  color: string
  /**
   * The order counts, since the labels are told apart by position alone: `getFieldTypeLabel`
   * spreads them into `pickLanguageText` just as they stand. Two swapped labels would still
   * compile and show the wrong language. The fixed length makes the compiler refuse an entry that
   * lacks one.
   */
  labels: readonly [english: string, persian: string, turkish: string]
}

/**
 * Takes the labels as rest arguments, which are typed as the tuple, so a call needs exactly three
 * after the icon and the colour. `type(RiridaTag, 'pink', 'Labels', …)` gives an entry with the
 * colour `#ec4899`. A colour name that is not in `colors` does not compile.
 */
const type = (
  icon: RiridaIcon,
  color: keyof typeof colors,
  ...labels: CustomFieldTypeInfo['labels']
): CustomFieldTypeInfo => ({ icon, color: colors[color], labels })

/**
 * Has to stand above `CUSTOM_FIELD_TYPES`. The helper before it may mention `colors` early, as it
 * reads it only when called, but the table calls the helper at once: with `colors` further down,
 * loading the module would throw a ReferenceError.
 */
const colors = {
  blue: '#3b82f6',
  gray: '#64748b',
  green: '#22c55e',
  indigo: '#6366f1',
  orange: '#f97316',
  pink: '#ec4899',
  purple: '#a855f7',
  red: '#ef4444',
  teal: '#14b8a6',
  yellow: '#eab308',
}

/** The types that a custom field can have, in the order in which people choose among them. */
export const CUSTOM_FIELD_TYPES = {
  registration_number: type(
    RiridaChannels,
    'teal',
    'Official registration number',
    'شماره اندیکاتور',
    'Resmi kayıt numarası',
  ),
  summary: type(RiridaBarChart, 'blue', 'Summary', 'خلاصه', 'Özet'),
  custom_text: type(RiridaType, 'gray', 'Custom Text', 'متن سفارشی', 'Özel metin'),
  custom_dropdown: type(RiridaList, 'purple', 'Custom Dropdown', 'دراپداون سفارشی', 'Özel açılır liste'),
  dropdown: type(RiridaList, 'purple', 'Dropdown', 'دراپداون', 'Açılır liste'),
  text: type(RiridaType, 'gray', 'Text', 'متن کوتاه', 'Metin'),
  date: type(RiridaPlainCalendar, 'green', 'Date', 'تاریخ', 'Tarih'),
  textarea: type(RiridaAlignLeft, 'gray', 'Text Area', 'متن بلند', 'Metin alanı'),
  number: type(RiridaChannels, 'blue', 'Number', 'عدد', 'Sayı'),
  labels: type(RiridaTag, 'pink', 'Labels', 'برچسب‌ها', 'Etiketler'),
  checkbox: type(RiridaPlainTasks, 'green', 'Checkbox', 'چک‌باکس', 'Onay kutusu'),
  money: type(RiridaDollar, 'green', 'Money', 'پول', 'Para'),
  website: type(RiridaDomain, 'blue', 'Website', 'وب‌سایت', 'Web sitesi'),
  formula: type(RiridaCalculator, 'purple', 'Formula', 'فرمول', 'Formül'),
  progress_updates: type(RiridaPlainChat, 'blue', 'Progress Updates', 'بروزرسانی‌های پیشرفت', 'İlerleme güncellemeleri'),
  files: type(RiridaUpload, 'orange', 'Files', 'فایل‌ها', 'Dosyalar'),
  relationship: type(RiridaLink, 'indigo', 'Relationship', 'ارتباط', 'İlişki'),
  people: type(RiridaPlainPeople, 'blue', 'People', 'افراد', 'Kişiler'),
  progress_auto: type(RiridaChart, 'green', 'Progress (Auto)', 'پیشرفت خودکار', 'İlerleme (otomatik)'),
  email: type(RiridaMail, 'red', 'Email', 'ایمیل', 'E-posta'),
  phone: type(RiridaPhone, 'blue', 'Phone', 'تلفن', 'Telefon'),
  categorize: type(RiridaTag, 'purple', 'Categorize', 'دسته‌بندی', 'Kategori'),
  translation: type(RiridaLanguages, 'blue', 'Translation', 'ترجمه', 'Çeviri'),
  sentiment: type(RiridaSmile, 'yellow', 'Sentiment', 'احساس', 'Duygu'),
  tasks: type(RiridaPlainTasks, 'blue', 'Tasks', 'تسک‌ها', 'Görevler'),
  location: type(RiridaLocation, 'red', 'Location', 'موقعیت', 'Konum'),
  progress_manual: type(RiridaBarChart, 'blue', 'Progress (Manual)', 'پیشرفت دستی', 'İlerleme (elle)'),
  rating: type(RiridaStar, 'yellow', 'Rating', 'امتیازدهی', 'Puanlama'),
  voting: type(RiridaThumbsUp, 'blue', 'Voting', 'رأی‌گیری', 'Oylama'),
  signature: type(RiridaPen, 'purple', 'Signature', 'امضا', 'İmza'),
  button: type(RiridaCursor, 'blue', 'Button', 'دکمه', 'Düğme'),
  action_items: type(RiridaPlainTasks, 'green', 'Action Items', 'اقدام‌ها', 'Yapılacaklar'),
  tshirt_size: type(RiridaShirt, 'blue', 'T-shirt Size', 'سایز تی‌شرت', 'Tişört bedeni'),
}

/**
 * Covers only the keys written in the table. A type that arrives as data can be another string,
 * which is why the two functions below take `string` and check it.
 */
export type CustomFieldType = keyof typeof CUSTOM_FIELD_TYPES

/** Also of a type that the server has had for longer than this browser, which is called by its key. */
export const customFieldTypeInfo = (type: string): CustomFieldTypeInfo | undefined =>
  Object.hasOwn(CUSTOM_FIELD_TYPES, type) ? CUSTOM_FIELD_TYPES[type as CustomFieldType] : undefined

/**
 * The default is worked out on each call, so a label asked for after a change of language follows
 * the new one. Text that is already on the screen changes only when it is drawn again. Pass
 * `language` to get a label in another language than that of the interface.
 */
export function getFieldTypeLabel(type: string, language = getUiLanguage()) {
  // Only the table's own keys count, so a name that every object inherits, such as `constructor`,
  // is unknown here too. In Turkish `rating` gives "Puanlama", while an unknown `mood` comes back
  // as "mood".
  const info = customFieldTypeInfo(type)
  return info ? pickLanguageText(language, ...info.labels) : type
}
