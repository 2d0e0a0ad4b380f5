import { lineUp, wordsOf } from '#common/core/words.ts'

/** How forms ask people for their own name, and else for that of their company. All other names are of things, such as a project. */
const asked = [
  {
    whole: /^(name|نام|ad|adi|isim)$/,
    part: / ((full|your|first|contact|customer|client) name|name and surname|نام (کامل|شما|مشتری|و نام)|ad (ve )?soyad|adi (ve )?soyadi|adiniz|isminiz|musteri adi)/,
  },
  { part: / (company name|نام شرکت|(sirket|firma) adi)/ },
]

/** Which answer to a form is the name of whoever has filled it in. */
export function findName(answers: readonly { label: string; text: string }[]) {
  for (const { whole, part } of asked) {
    const found = answers.find(({ label }) => {
      const words = wordsOf(label)
      return part.test(lineUp(words)) || !!whole?.test(words.join(' '))
    })
    if (found) return found.text
  }
}
