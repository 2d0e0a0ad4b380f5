/** Whether nothing of a customer is left but their ids, because they had to be forgotten. */
export const isErased = (customer: object) => 'erased_at' in customer && !!customer.erased_at
