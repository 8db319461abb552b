import {createTourStore, type TourStepRecord} from './tourStore';

const step = (order: number, name: string): TourStepRecord => ({
  order,
  name,
  text: name,
  measure: () => Promise.resolve({x: 0, y: 0, width: 0, height: 0}),
});

it('walks the registered steps by number, whatever the order they came in', () => {
  const tour = createTourStore();
  for (const each of [step(4, 'last'), step(1, 'first'), step(2, 'middle')]) tour.getState().register(each);
  const shown = () => [tour.getState().currentStep?.name, tour.getState().isLastStep];

  tour.getState().start('first');
  expect(shown()).toEqual(['first', false]);
  tour.getState().goToPrevious();
  expect(shown()).toEqual(['first', false]);
  tour.getState().goToNext();
  tour.getState().goToNext();
  expect(shown()).toEqual(['last', true]);
  tour.getState().stop();
  expect(shown()).toEqual([undefined, false]);
});

it('does not start at a step that is not on the screen', () => {
  const tour = createTourStore();
  const remove = tour.getState().register(step(1, 'gone'));
  remove();
  tour.getState().start('gone');
  expect(tour.getState().currentStep).toBeNull();
});
