import { offerHeardEvents } from '#server/automations/shared/events.ts'

offerHeardEvents('vault.item_shared')
