import { readFileSync, writeFileSync } from 'node:fs'
import { test } from 'vitest'
import { FORM_FIELD_TYPES } from '#common/forms/schema.ts'
import { ask, visit } from '#tests/journey.ts'
import { measureLoad } from '#tests/measureLoad.ts'

const plain = ['TEXT', 'TEXTAREA', 'NUMBER', 'EMAIL', 'PHONE', 'URL', 'DROPDOWN', 'RADIO', 'CHECKBOX', 'CHECKBOX_GROUP', 'RATING']
test.each([
  ['plain', plain],
  ['DATE', ['DATE']], ['TIME', ['TIME']], ['MULTISELECT', ['MULTISELECT']], ['MONEY', ['MONEY']], ['SIGNATURE', ['SIGNATURE']],
  ['FILE', ['FILE']], ['LOCATION', ['LOCATION']], ['PEOPLE', ['PEOPLE']], ['TASK', ['TASK']],
  ['all', FORM_FIELD_TYPES.filter(type => !['TITLE', 'LOGO', 'REGISTRATION_NUMBER'].includes(type))],
])('%s', async (name, types) => {
  const ada = await visit('about:blank', { person: 'ada' })
  const { id: target_list_id } = await ask(ada, 'ada', '/entities/List', { name: 'Surveys', space_id: 'studio', list_type: 'form' })
  const elements = Array.from({ length: 30 }, (_, at) => {
    const type = types[at % types.length]
    return { id: `f${at}`, type, label: `Question ${at}`, options: ['A', 'B'] }
  })
  const schema_json = { title: 'Feedback', pages: [{ id: 'page', title: 'Page', elements }], settings: {} }
  const form = await ask(ada, 'ada', '/entities/Form', { name: 'Feedback', target_list_id, schema_json })
  await ask(ada, 'ada', '/functions/publishForm', { formId: form.id, makePublic: true })
  const visitor = await visit('about:blank')
  const load = await measureLoad(visitor, `/FormPublicResponder?formId=${form.id}`, { latency: 300, rest: 4000 })
  const late = await visitor.evaluate(() =>
    (performance.getEntriesByType('resource') as PerformanceResourceTiming[]).filter(({ name }) => /\/assets\/.*\.js$/.test(name)).map(({ name, encodedBodySize }) => [new URL(name).pathname, encodedBodySize / 1000] as const))
  const contents = JSON.parse(readFileSync(`${process.env.BUILD_FOLDER}/contents.json`, 'utf8'))
  const lines = late.sort((a, b) => b[1] - a[1]).map(([script, size]) => `${size} ${script}\n` + Object.entries(contents[script] ?? {}).sort((a: any, b: any) => b[1] - a[1]).slice(0, 25).map(([f, l]) => `      ${l as number} ${f}`).join('\n'))
  writeFileSync(`/tmp/size-${name}.txt`, lines.join('\n'))
  console.log(name, 'shown:', load.files, load.size, 'all:', late.length, late.reduce((s, [, n]) => s + n, 0))
})
