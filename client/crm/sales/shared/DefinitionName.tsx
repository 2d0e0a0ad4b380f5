import { useCustomerDefinitions } from '#client/crm/sales/shared/useCustomerDefinitions.ts'

/** What a stage or a territory is called. */
export const DefinitionName = ({ kind, id }: { kind: 'CrmLifecycleStage' | 'CrmTerritory'; id: string }) => (
  <bdi>{useCustomerDefinitions(kind).nameOf(id)}</bdi>
)
