import { createElement } from 'react'
import type { IconProps, RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { RiridaBoard } from '#client/ui/icons/RiridaBoard.ts'
import { RiridaCheckSquare } from '#client/ui/icons/RiridaCheckSquare.ts'
import { RiridaFolderOpen } from '#client/ui/icons/RiridaFolderOpen.ts'
import { RiridaForms } from '#client/ui/icons/RiridaForms.ts'
import { RiridaLayers } from '#client/ui/icons/RiridaLayers.ts'
import { RiridaList } from '#client/ui/icons/RiridaList.ts'
import { RiridaPlainCalendar } from '#client/ui/icons/RiridaPlainCalendar.ts'
import { RiridaRoadmap } from '#client/ui/icons/RiridaRoadmap.ts'
import { RiridaTable } from '#client/ui/icons/RiridaTable.ts'
import { type Language, pickLanguageText } from '#common/core/text/language.ts'
import type { ListTemplate, TemplateItem, TemplateKind } from '#common/templates/catalogue.ts'
import type { TemplateView } from '#common/templates/onboardingTemplates.ts'

type Names = [english: string, persian: string, turkish: string]

/** What templates make, and how the lists among them open. */
const kinds: Record<TemplateKind | TemplateView, { icon: RiridaIcon; label: Names }> = {
  workspace: { icon: RiridaLayers, label: ['Workspace', 'ورکاسپیس', 'Çalışma alanı'] },
  space: { icon: RiridaFolderOpen, label: ['Space', 'فضا', 'Alan'] },
  list: { icon: RiridaList, label: ['List', 'لیست', 'Liste'] },
  board: { icon: RiridaBoard, label: ['Board', 'برد', 'Pano'] },
  table: { icon: RiridaTable, label: ['Table', 'جدول', 'Tablo'] },
  gantt: { icon: RiridaRoadmap, label: ['Gantt', 'گانت', 'Gantt'] },
  task: { icon: RiridaCheckSquare, label: ['Task', 'تسک', 'Görev'] },
  form: { icon: RiridaForms, label: ['Form', 'فرم', 'Form'] },
  event: { icon: RiridaPlainCalendar, label: ['Event', 'رویداد', 'Etkinlik'] },
}

export const templateKindLabel = (kindOrView: TemplateKind | TemplateView, language: Language) =>
  pickLanguageText(language, ...kinds[kindOrView].label)

export const isListTemplate = (item: TemplateItem): item is ListTemplate => item.kind === 'list'

/** What it makes, or how that opens. */
export const looksAs = (item: TemplateItem) => (isListTemplate(item) ? item.view : item.kind)

/** Of a list, how that opens. */
export const TemplateKindIcon = ({ item, ...props }: IconProps & { item: TemplateItem }) =>
  createElement(kinds[looksAs(item)].icon, props)

/** Such as "List · Board". */
export const describeTemplate = (item: TemplateItem, language: Language) =>
  [...new Set([item.kind, looksAs(item)])].map(each => templateKindLabel(each, language)).join(' · ')
