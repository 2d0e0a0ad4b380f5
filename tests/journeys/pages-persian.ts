import { testEveryPage } from '#tests/everyPage.ts'

testEveryPage({ person: 'una', language: 'fa' })
