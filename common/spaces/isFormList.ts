/** It holds forms, and the tasks that are made from responses to them. */
export const isFormList = (place: object) => 'list_type' in place && place.list_type === 'form'
