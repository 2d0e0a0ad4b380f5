import { useText } from '#client/automations/shared/copy.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import type { Unseen } from '#common/automations/model/run.ts'
import { type AutomationNameMaps, personIn } from '#common/automations/sentences/nameMaps.ts'
import { sayWords } from '#common/core/text/words.ts'

/** Says whose rights keep a rule from ever running. */
export function UnseenField({ person, field, names }: Unseen & { names: AutomationNameMaps }) {
  const t = useText()
  const { language } = useLanguage()
  return t('{0} may not see “{1}”', personIn(names, person), sayWords(field, language))
}
