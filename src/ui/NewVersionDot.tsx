import {NewsDot, type NewsDotProps} from './NewsDot';

export const NewVersionDot = ({style}: Pick<NewsDotProps, 'style'>) => (
  <NewsDot label="有新版本" style={style} />
);
