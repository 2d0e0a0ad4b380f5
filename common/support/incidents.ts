export const serviceIncidentStatuses = ['open', 'investigating', 'resolved'] as const
export type ServiceIncidentStatus = (typeof serviceIncidentStatuses)[number]
