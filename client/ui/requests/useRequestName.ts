import { useEffect, useState } from 'react'
import { request as ask } from '#client/core/http/httpClient.ts'
import type { OpenRequest } from '#client/core/requests/openRequests.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { createLateModule } from '#client/ui/icons/registry/createLateModule.ts'
import { pickLanguageText } from '#common/core/text/language.ts'

/** They come after the first page, with the notices: nobody has sent anything before. */
const useWords = createLateModule(() => import('#client/ui/requests/requestWords.ts'))

/** What a request is about can have more than an id: "archive 3f2a…". */
const idIn = (subject: string) => /(?:^|[ :])([\w-]{20,100})(?:$|[ :])/.exec(subject)?.[1]

/** The title of the record that a request is about. The device keeps its id alone, and whoever may not read it any more learns nothing. */
function useTitle(id: string | undefined) {
  const [known, setKnown] = useState<{ id: string; title: string | null }>()
  useEffect(() => {
    if (!id) return
    let isHere = true
    void ask<{ title: string | null }>('GET', `/titles/${encodeURIComponent(id)}`).then(
      ({ title }) => isHere && setKnown({ id, title }),
      () => {}, // without a connection it is called by its sort
    )
    return () => {
      isHere = false
    }
  }, [id])
  return known?.id === id ? known?.title : undefined
}

/** What people call a request: "Deal: Umbrellas for the open deck". */
export function useRequestName({ family, name, subject }: Pick<OpenRequest, 'family' | 'name' | 'subject'>) {
  const { language } = useLanguage()
  const words = useWords()?.requestWords[family]
  const title = useTitle(name ? undefined : idIn(subject))
  return [words && pickLanguageText(language, ...words), name || title].filter(Boolean).join(': ')
}
