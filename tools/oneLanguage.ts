import { createHash } from 'node:crypto'
import { relative } from 'node:path'
import { runInNewContext } from 'node:vm'
import type { Plugin } from 'vite'

export const hashOf = (text: string) => createHash('sha256').update(text).digest('hex').slice(0, 12)

/** What the `copy.ts` files say, by their names. */
const texts = new Map<string, Record<string, [persian: string, turkish: string, meaning?: string]>>()
const homeOf = (id: string) => relative(`${import.meta.dirname}/../client`, id).replace(/\.ts$/, '')

/** Whether some of these modules say something to people. */
export const hasTexts = (moduleIds: readonly string[]) => moduleIds.some(id => texts.has(homeOf(id)))

/**
 * Nobody reads three languages. English stands in the code, so `assets/en/` has the scripts without what their texts say
 * elsewhere. They lie in a folder of each other language, too, together with that. Before any script loads, the start page
 * leads browsers from one folder to the other. All texts of a language are in one more file, for whoever changes to it.
 */
export function oneLanguage(): Plugin {
  const others = ['fa', 'tr'] as const
  type Other = (typeof others)[number]
  const textsIn = (home: string, language: Other) =>
    Object.fromEntries(
      Object.entries(texts.get(home)!).map(([english, [persian, turkish, meaning]]) => [
        english,
        [language === 'fa' ? persian : '', language === 'tr' ? turkish : '', ...(meaning ? [meaning] : [])],
      ]),
    )
  const allIn = (language: Other) => {
    const source = JSON.stringify(
      Object.fromEntries([...texts.keys()].sort().map(home => [home, textsIn(home, language)])),
    )
    return { fileName: `assets/${language}/texts-${hashOf(source)}.json`, source }
  }
  return {
    name: 'one-language',
    apply: 'build',
    enforce: 'post',
    applyToEnvironment: ({ name }) => name === 'client',
    transform: {
      filter: { id: /\/client\/.*\.ts$/, code: /(defineCopy|keepTexts)\(\{/ },
      handler(code, id) {
        for (const statement of this.parse(code).body) {
          const declaration = statement.type === 'ExportNamedDeclaration' ? statement.declaration : statement
          const call = declaration?.type === 'VariableDeclaration' && declaration.declarations[0]!.init
          if (!call || call.type !== 'CallExpression') continue
          const [copy] = call.arguments
          if (
            !/^(defineCopy|keepTexts)\(\{/.test(code.slice(call.start, call.start + 12)) ||
            copy?.type !== 'ObjectExpression'
          )
            continue
          const source = code.slice(copy.start, copy.end)
          const home = homeOf(id)
          try {
            texts.set(home, runInNewContext(`(${source})`))
          } catch {
            return // it names what stands in another file, and stays whole
          }
          // The hash gives the script another name when only a translation has changed.
          return `${code.slice(0, copy.start)}'texts:${home}:${hashOf(source)}', '${home}'${code.slice(copy.end)}`
        }
      },
    },
    generateBundle: {
      order: 'post',
      handler(_, bundle) {
        const place = /(["'`])texts:([^:]+):\w+\1/g
        for (const chunk of Object.values(bundle)) {
          if (chunk.type !== 'chunk' || !chunk.fileName.startsWith('assets/en/')) continue
          const { code, fileName } = chunk
          for (const language of others)
            this.emitFile({
              type: 'asset',
              fileName: fileName.replace('/en/', `/${language}/`),
              source: code.replace(place, (_, _quote, home) => JSON.stringify(textsIn(home, language))),
            })
          chunk.code = code.replace(place, '{}')
        }
        for (const language of others) this.emitFile({ type: 'asset', ...allIn(language) })
      },
    },
    transformIndexHtml: {
      order: 'post',
      handler(html) {
        const links = /\s*<link rel="modulepreload"[^>]*\/assets\/en\/[^>]*>/g
        const early = html.match(links)?.join('') ?? ''
        const leadTo = (language: Other) => {
          const imports = { '/assets/en/': `/assets/${language}/` }
          const map = `<script type="importmap">${JSON.stringify({ imports })}</script>`
          const preloads = early.replaceAll('/assets/en/', `/assets/${language}/`)
          return `<template lang="${language}" data-texts="/${allIn(language).fileName}">${map}${preloads}</template>`
        }
        const choice = `<script>
      {
        const root = document.documentElement
        root.dataset.texts = root.lang
        document.head.append(document.querySelector(\`template[lang=\${root.lang}]\`).content)
      }
    </script>`
        // Vite moves the first import map before the first of the preloads, so it has to stand there already.
        const ways = [...others.map(leadTo), `<template lang="en">${early}</template>`, choice].join('\n    ')
        return html.replace(links, '').replace('<script type="module"', `${ways}\n    $&`)
      },
    },
  }
}
