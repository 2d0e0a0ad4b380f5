import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/starters/copy.ts'
import { sayWords, type Words } from '#common/core/text/words.ts'
import {
  type StarterComponent,
  type StarterPack,
  type StarterPackKey,
  starterPacks,
} from '#common/crm/starters/starterPacks.ts'

/** What a starter and its parts are called. */
export function useStarterWords() {
  const t = useText()
  const { language } = useLanguage()
  const say = (words: Words) => sayWords(words, language)
  const names: Record<StarterComponent, string> = {
    pipeline: t('Sales pipeline'),
    queue: t('Support queue'),
    properties: t('Properties'),
    form: t('Form'),
    rule: t('Workflow'),
  }
  return {
    say,
    componentName: (component: StarterComponent) => names[component],
    contentOf: (pack: StarterPackKey, component: StarterComponent) => {
      const { pipeline, queue, properties, form, rule }: StarterPack = starterPacks[pack]
      if (component === 'pipeline') return pipeline.stages.map(({ title }) => say(title)).join(' · ')
      if (component === 'properties') return properties.map(({ title }) => say(title)).join(' · ')
      return say({ queue, form, rule }[component].title)
    },
    propertyName: (pack: StarterPackKey, key: string) =>
      say((starterPacks[pack] as StarterPack).properties.find(each => each.key === key)!.title),
  }
}
