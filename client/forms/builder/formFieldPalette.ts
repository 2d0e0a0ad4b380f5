import { Banknote, CalendarRange, CircleDot, ListTodo, Section, Signature, SquareCheck, Stamp, Text } from 'lucide'
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'
import { RiridaAttachment } from '#client/ui/icons/RiridaAttachment.ts'
import { RiridaChannels } from '#client/ui/icons/RiridaChannels.ts'
import { RiridaChecks } from '#client/ui/icons/RiridaChecks.ts'
import { RiridaClock } from '#client/ui/icons/RiridaClock.ts'
import { RiridaHeading } from '#client/ui/icons/RiridaHeading.ts'
import { RiridaImage } from '#client/ui/icons/RiridaImage.ts'
import { RiridaLink } from '#client/ui/icons/RiridaLink.ts'
import { RiridaList } from '#client/ui/icons/RiridaList.ts'
import { RiridaLocation } from '#client/ui/icons/RiridaLocation.ts'
import { RiridaMail } from '#client/ui/icons/RiridaMail.ts'
import { RiridaPhone } from '#client/ui/icons/RiridaPhone.ts'
import { RiridaPlainCalendar } from '#client/ui/icons/RiridaPlainCalendar.ts'
import { RiridaPlainPeople } from '#client/ui/icons/RiridaPlainPeople.ts'
import { RiridaPlainTasks } from '#client/ui/icons/RiridaPlainTasks.ts'
import { RiridaStar } from '#client/ui/icons/RiridaStar.ts'
import { RiridaType } from '#client/ui/icons/RiridaType.ts'
import { type Language, pickLanguageText } from '#common/core/text/language.ts'
import type { FormFieldType } from '#common/forms/schema.ts'

interface PaletteEntry {
  icon: RiridaIcon
  labels: readonly [english: string, persian: string, turkish: string]
}

/** All that people can add, in this order. */
export const FORM_FIELD_PALETTE: Record<FormFieldType, PaletteEntry> = {
  REGISTRATION_NUMBER: {
    icon: drawPlainIcon('stamp', Stamp),
    labels: ['Official registration number', 'شماره اندیکاتور', 'Resmî kayıt numarası'],
  },
  TITLE: { icon: RiridaHeading, labels: ['Title', 'عنوان', 'Başlık'] },
  LOGO: { icon: RiridaImage, labels: ['Logo', 'لوگو', 'Logo'] },
  TEXT: { icon: RiridaType, labels: ['Short Text', 'متن کوتاه', 'Kısa metin'] },
  TEXTAREA: { icon: drawPlainIcon('text', Text), labels: ['Long Text', 'متن بلند', 'Uzun metin'] },
  NUMBER: { icon: RiridaChannels, labels: ['Number', 'عدد', 'Sayı'] },
  EMAIL: { icon: RiridaMail, labels: ['Email', 'ایمیل', 'E-posta'] },
  PHONE: { icon: RiridaPhone, labels: ['Phone', 'تلفن', 'Telefon'] },
  URL: { icon: RiridaLink, labels: ['URL', 'لینک', 'URL'] },
  DATE: { icon: RiridaPlainCalendar, labels: ['Date', 'تاریخ', 'Tarih'] },
  TIME: { icon: RiridaClock, labels: ['Time', 'زمان', 'Saat'] },
  RANGE: { icon: drawPlainIcon('range', CalendarRange), labels: ['Range', 'بازه', 'Tarih aralığı'] },
  DROPDOWN: { icon: RiridaList, labels: ['Dropdown', 'کشویی', 'Açılır liste'] },
  MULTISELECT: { icon: RiridaChecks, labels: ['Multi Select', 'چندانتخابی', 'Çoklu seçim'] },
  RADIO: { icon: drawPlainIcon('circle-dot', CircleDot), labels: ['Radio', 'رادیویی', 'Tek seçim'] },
  CHECKBOX: { icon: drawPlainIcon('square-check', SquareCheck), labels: ['Checkbox', 'چک‌باکس', 'Onay kutusu'] },
  CHECKBOX_GROUP: {
    icon: drawPlainIcon('list-todo', ListTodo),
    labels: ['Checkbox Group', 'گروه چک‌باکس', 'Onay grubu'],
  },
  MONEY: { icon: drawPlainIcon('banknote', Banknote), labels: ['Money', 'مبلغ', 'Tutar'] },
  FILE: { icon: RiridaAttachment, labels: ['File Upload', 'آپلود فایل', 'Dosya yükleme'] },
  SIGNATURE: { icon: drawPlainIcon('signature', Signature), labels: ['Signature', 'امضا', 'İmza'] },
  RATING: { icon: RiridaStar, labels: ['Rating', 'امتیاز', 'Puan'] },
  LOCATION: { icon: RiridaLocation, labels: ['Location', 'مکان', 'Konum'] },
  PEOPLE: { icon: RiridaPlainPeople, labels: ['People', 'افراد', 'Kişiler'] },
  TASK: { icon: RiridaPlainTasks, labels: ['Task', 'تسک', 'Görev'] },
  SECTION: { icon: drawPlainIcon('section', Section), labels: ['Section', 'بخش', 'Bölüm'] },
}

export const fieldTypeLabel = (type: FormFieldType, language: Language) =>
  pickLanguageText(language, ...FORM_FIELD_PALETTE[type].labels)
