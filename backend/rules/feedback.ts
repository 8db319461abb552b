import {number, object, oneOf, optional, text, type Field} from '../web/fields.ts';

const rating = object({
  type: oneOf('LIKE', 'DISLIKE'),
  tag: oneOf('INCOMPLETE', 'FAKE', 'UNHELPFUL', 'OTHER'),
  description: optional(text),
});

/** A rating of the thing whose id stands under this name. */
export function feedback(idName: string): Field<{id: number; type: 'LIKE' | 'DISLIKE'}> {
  const subject = object({[idName]: number});
  return (value, name) => ({id: subject(value, name)[idName] ?? 0, type: rating(value, name).type});
}
