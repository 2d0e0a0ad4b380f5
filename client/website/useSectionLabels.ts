import { useText } from '#client/website/copy.ts'
import type { CustomSection, SectionBlock } from '#common/website/siteContent.ts'

/** How the parts of a page are called. */
export function useSectionLabels() {
  const t = useText()
  const BUILTIN_SECTION_LABELS: Record<string, string> = {
    hero: t('Hero & product walkthrough'),
    companies: t('Companies'),
    solutions: t('Team workflows'),
    apps: t('Product toolkit'),
    trust: t('Access & security'),
    founders: t('Founding team'),
    pricing: t('Pricing overview'),
    final: t('Closing invitation'),
    intro: t('Page introduction'),
    preview: t('Product screens'),
    setup: t('Getting started'),
    connections: t('Connected apps'),
    planGuide: t('Plan finder'),
    catalog: t('Plan prices & comparison'),
    orlek: t('Orlek AI add-on'),
    faqs: t('Questions & answers'),
    demo: t('Recorded walkthrough'),
    workflow: t('Connected workflow'),
    content: t('Page content'),
    model: t('Provider model'),
    branding: t('Subsidiaries and domain setup'),
    capabilities: t('Capabilities'),
    onboarding: t('Onboarding steps'),
    controls: t('Permissions & control'),
    contact: t('Contact details & form'),
  }
  const kinds: Record<CustomSection['type'], string> = {
    text: t('Text section'),
    image: t('Text & image'),
    cards: t('Cards'),
    cta: t('Call to action'),
  }
  const builtinLabel = (section: string) => BUILTIN_SECTION_LABELS[section] ?? section
  return {
    builtin: BUILTIN_SECTION_LABELS,
    builtinLabel,
    kinds,
    labelOf: (block: SectionBlock, language: 'en' | 'fa' | 'tr') =>
      block.type === 'builtin' ? builtinLabel(block.section) : block.title[language]?.trim() || t('New section'),
  }
}
