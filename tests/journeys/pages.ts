import { testEveryPage } from '#tests/everyPage.ts'

testEveryPage({ person: 'ada', language: 'en' })
