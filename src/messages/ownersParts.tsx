import type {ComponentProps, ComponentType} from 'react';
import * as parts from './allOwnersParts';

export const PointsChip: ComponentType<ComponentProps<typeof parts.PointsChip>> = parts.PointsChip;

export const InquirerReplyButton: ComponentType<ComponentProps<typeof parts.InquirerReplyButton>> =
  parts.InquirerReplyButton;
